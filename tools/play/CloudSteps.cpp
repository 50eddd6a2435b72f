// A step that feeds the hungry cloud as a child does: she drags a letter that she sees into its mouth, and
// taps the cloud until the word is out.

#include "app/games/vavoro_vazur/CloudCharacter.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/games/vavoro_vazur/VavoroVazursGameManager.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

namespace {

// One that stands where a finger can reach it.
Ref<LetterCharacter> FindLetter() {
    for (auto& letter : Scenes::FindAll<LetterCharacter>()) {
        const Vector2 place = Camera::Main()->WorldToView(letter->Middle());
        if (letter->IsStanding() && place.x > 0.05f && place.x < 0.95f) return letter;
    }
    return nullptr;
}

void WaitFor(const char* what, const std::function<bool()>& isThere) {
    constexpr int Longest = 20 * 60; // frames
    for (int frames = 0; !isThere(); RunFor(1.0 / 60))
        if (++frames > Longest) throw PlayError(fmt::format("waited in vain for {}", what));
}

void FeedOnce(const Ref<CloudCharacter>& cloud) {
    const auto place = [](Vector2 world) { return Camera::Main()->WorldToView(world); };
    WaitFor("a letter that can be taken", [] { return bool(FindLetter()); });
    Finger::Draw({place(FindLetter()->Middle()), place(cloud->GetObject()->Position().Flat())}, 0.015f);
    WaitFor("the cloud to have its mouth full",
            [&] { return cloud->GetState() == CloudCharacter::CloudCharacterState::Waiting; });
    RunFor(1);
    Finger::Tap(place(cloud->GetObject()->Position().Flat()));
    WaitFor("the word to be in the book",
            [] { return VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Normal; });
}

std::string Feed(App&, PlayWords& words) {
    const auto cloud = Scenes::Find<CloudCharacter>();
    if (!cloud) throw PlayError("there is no hungry cloud here");
    for (int letters = int(words.Number("how many letters")); letters > 0; --letters) FeedOnce(cloud);
    return "";
}

const PlaySteps steps{{"feed", "COUNT - feeds the hungry cloud so many letters", &Feed}};

} // namespace
