// Steps for the party where gifts are sorted by sound.

#include "app/games/phoneme_isolation/PhonemeIsolationGameManager.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <ranges>

static Ref<PhonemeIsolationGameManager> Party() {
    const auto party = Scenes::Find<PhonemeIsolationGameManager>();
    if (!party) throw PlayError("there is no party");
    return party;
}
static Ref<GiftBox> CurrentBox() { return Party()->CurrentGiftBox(); }

// A gift within reach that belongs in the box, or one that doesn't. Prefers the newest, which will stay the
// longest.
static Ref<Gift> FindGift(bool belongsInBox) {
    const auto box = CurrentBox();
    if (!box || box->IsFilled()) return nullptr;
    const auto gifts = Scenes::FindAll<Gift>();
    for (auto& gift : std::views::reverse(gifts))
        if (gift->IsInReach() && box->IsPhonemeEqual(*gift->Word()) == belongsInBox) return gift;
    return nullptr;
}

// Drags a gift into the box, whether it belongs there or not. Returns false if all boxes were full before
// such a gift came.
static bool SortGift(bool belongsInBox) {
    const auto areBoxesFull = [] {
        const auto scoreboard = Scenes::Find<UIGiftboxScoreboard>();
        return scoreboard && scoreboard->IsLastScore();
    };
    WaitUntil([&] { return FindGift(belongsInBox) || areBoxesFull(); }, "no such gift has come", 60);
    const Ref<Gift> gift = FindGift(belongsInBox);
    if (!gift) return false;
    const Vector2 from = gift->GetObject()->Position().Flat();
    const Vector2 box = CurrentBox()->GetObject()->Position().Flat();
    const Vector2 opening = box + Vector2{0, 1}; // the box's position is the middle of its front
    Finger::Draw({from, opening}, /*pace*/ 0.2f, &Finger::WorldToScreen);
    RunFor(0.3);
    return true;
}

static std::string SortGifts(App&, PlayWords& words) {
    const int count = words.IsEmpty() ? std::numeric_limits<int>::max() : int(words.Number("how many gifts"));
    const bool sortsCorrectly = !words.Skip("wrongly");
    for (int i = 0; i < count; ++i)
        if (!SortGift(sortsCorrectly)) break;
    return "";
}

static const PlaySteps steps{
    {"sort-gifts",
     "[COUNT [wrongly]] - puts that many gifts into the party's box, or all until three boxes are full",
     &SortGifts},
};
