// A step that feeds the hungry cloud like a child: it drags a visible letter into the cloud's mouth, then
// taps the cloud to make it burst.

#include "app/games/vavoro_vazur/CloudCharacter.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/games/vavoro_vazur/VavoroVazursGameManager.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

namespace {

// A letter within a finger's reach.
Ref<LetterCharacter> FindLetter() {
    for (auto& letter : Scenes::FindAll<LetterCharacter>()) {
        const Vector2 place = Finger::PlaceOf(letter->Middle());
        if (letter->IsStanding() && place.x > Finger::At(0.05f, 0).x && place.x < Finger::At(0.95f, 0).x)
            return letter;
    }
    return nullptr;
}

void FeedOnce(const Ref<CloudCharacter>& cloud) {
    const auto place = [&] { return Finger::PlaceOf(cloud->GetObject()->Position()); };
    const auto isPlaying = [] {
        return VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Normal;
    };
    const auto isWordShown = [] {
        return VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Takeover;
    };
    WaitUntil([&] { return !isWordShown() && FindLetter(); }, "no letter can be taken");
    Finger::Draw({Finger::PlaceOf(FindLetter()->Middle()), place()}, 0.015f);
    WaitUntil([&] { return cloud->GetState() == CloudCharacter::CloudCharacterState::Waiting; },
              "the cloud hasn't eaten the letter");
    RunFor(1);
    Finger::Tap(place());
    WaitUntil(isPlaying, "the word doesn't come into the book");
}

std::string Feed(App&, PlayWords& words) {
    const auto cloud = Scenes::Find<CloudCharacter>();
    if (!cloud) throw PlayError("there is no hungry cloud here");
    for (int letters = int(words.Number("how many letters")); letters > 0; --letters) FeedOnce(cloud);
    return "";
}

const PlaySteps steps{{"feed", "COUNT - feeds the hungry cloud that many letters", &Feed}};

} // namespace
