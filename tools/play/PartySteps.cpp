// Steps for the party at which gifts are sorted by their sounds.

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
static Ref<GiftBox> OpenBox() { return Party()->CurrentGiftBox(); }

// A gift that belongs into the box, or doesn't, and can be reached. The one that came last stays longest.
static Ref<Gift> FindGift(bool isRight) {
    const auto box = OpenBox();
    if (!box || box->IsFilled()) return nullptr;
    const auto gifts = Scenes::FindAll<Gift>();
    for (auto& gift : std::views::reverse(gifts))
        if (gift->IsInReach() && box->IsPhonemeEqual(*gift->Word()) == isRight) return gift;
    return nullptr;
}

// Whether one has come before the boxes were full.
static bool SortGift(bool isRight) {
    Ref<Gift> gift;
    const auto areBoxesFull = [] {
        const auto scoreboard = Scenes::Find<UIGiftboxScoreboard>();
        return scoreboard && scoreboard->IsLastScore();
    };
    WaitUntil([&] { return (gift = FindGift(isRight)) || areBoxesFull(); }, "no such gift has come", 60);
    if (!gift) return false;
    const Vector2 from = gift->GetObject()->Position().Flat(),
                  box = OpenBox()->GetObject()->Position().Flat();
    Finger::Draw({from, box + Vector2{0, 1}}, 0.2f, &Finger::PlaceOf);
    RunFor(0.3);
    return true;
}

static std::string SortGifts(App&, PlayWords& words) {
    const int count = words.IsEmpty() ? std::numeric_limits<int>::max() : int(words.Number("how many gifts"));
    const bool isRight = !words.Skip("wrongly");
    for (int i = 0; i < count && SortGift(isRight); ++i) {}
    return "";
}

static const PlaySteps steps{
    {"sort-gifts",
     "[COUNT [wrongly]] - puts so many gifts of the party into the box, or all until three boxes are full",
     &SortGifts},
};
