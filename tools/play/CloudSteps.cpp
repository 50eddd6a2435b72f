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
        const float x = Finger::WorldToScreen(letter->Middle()).x;
        const bool isInReach = x > Finger::At(0.05f, 0).x && x < Finger::At(0.95f, 0).x;
        if (isInReach && letter->IsStanding()) return letter;
    }
    return nullptr;
}

// From the cloud's bite until a word has flown into the sticker book, the game runs by itself. A tap only
// makes the full cloud burst sooner.
void FeedOnce(const Ref<CloudCharacter>& cloud) {
    const auto cloudPosition = [&] { return Finger::WorldToScreen(cloud->GetObject()->Position()); };
    const auto isWordInBook = [] {
        return VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Normal;
    };
    const auto runsByItself = [] {
        return VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Takeover;
    };
    WaitUntil([&] { return !runsByItself() && FindLetter(); }, "no letter can be taken");
    Finger::Draw({Finger::WorldToScreen(FindLetter()->Middle()), cloudPosition()}, 0.015f);
    WaitUntil([&] { return cloud->GetState() == CloudCharacter::CloudCharacterState::Waiting; },
              "the cloud hasn't eaten the letter");
    RunFor(1); // a child takes a moment to tap it
    Finger::Tap(cloudPosition());
    WaitUntil(isWordInBook, "the word doesn't come into the book");
}

std::string Feed(App&, PlayWords& words) {
    const auto cloud = Scenes::Find<CloudCharacter>();
    if (!cloud) throw PlayError("there is no hungry cloud here");
    const int letters = int(words.Number("how many letters"));
    for (int i = 0; i < letters; ++i) FeedOnce(cloud);
    return "";
}

const PlaySteps steps{{"feed", "COUNT - feeds the hungry cloud that many letters", &Feed}};

} // namespace
