// A step that feeds the hungry cloud as a child does: it takes a letter that it sees, drags it into the
// mouth, and taps the cloud until the word is out.

#include "app/games/vavoro_vazur/CloudCharacter.h"
#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "app/games/vavoro_vazur/VavoroVazursGameManager.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/format.h>

namespace {

using CloudState = CloudCharacter::CloudCharacterState;

class Feeder {
public:
    Feeder(App& playedApp, std::string keptIn) : app(playedApp), pictures(std::move(keptIn)) {}

    void FeedOnce() {
        const auto cloud = Scenes::Find<CloudCharacter>();
        if (!cloud) throw PlayError("there is no hungry cloud here");
        WaitUntil("a letter that can be taken", [&] { return bool(FindLetter()); });
        const Ref<LetterCharacter> letter = FindLetter();
        Finger::Draw({Camera::Main()->WorldToView(letter->Middle()),
                      Camera::Main()->WorldToView(cloud->GetObject()->Position())},
                     0.015f, [&](Vector2 place) {
                         Look();
                         return Finger::Share(place);
                     });
        WaitUntil("the cloud to have its mouth full",
                  [&] { return cloud->GetState() == CloudState::Waiting; });
        Wait(1);
        Finger::Tap(Camera::Main()->WorldToView(cloud->GetObject()->Position()));
        WaitUntil("the word to be in the book",
                  [] { return VavoroVazursGameManager::I()->GameState() == VavoroVazursGameState::Normal; });
    }

    void Wait(double seconds) {
        for (double waited = 0; waited < seconds; waited += 1.0 / 60) Pass();
    }

private:
    // One that stands where a finger can reach it.
    static Ref<LetterCharacter> FindLetter() {
        for (auto& letter : Scenes::FindAll<LetterCharacter>()) {
            const Vector2 place = Camera::Main()->WorldToView(letter->Middle());
            if (letter->IsStanding() && place.x > 0.05f && place.x < 0.95f) return letter;
        }
        return nullptr;
    }

    void WaitUntil(const char* what, const std::function<bool()>& isThere) {
        constexpr int LongestWait = 20 * 60; // frames
        for (int frames = 0; !isThere(); Pass())
            if (++frames > LongestWait) throw PlayError(fmt::format("waited in vain for {}", what));
    }

    void Pass() {
        RunFor(1.0 / 60);
        Look();
    }

    // Keeps two pictures a second.
    void Look() {
        if (pictures.empty() || seen++ % 30 != 0) return;
        FollowStep(app, fmt::format("picture \"{}/{:04}.png\"", pictures, seen / 30));
    }

    App& app;
    const std::string pictures;
    int seen = 0; // frames
};

std::string Feed(App& app, PlayWords& words) {
    const int letters = int(words.Number("how many letters"));
    Feeder child(app, words.IsEmpty() ? "" : words.Word("a folder for pictures"));
    for (int i = 0; i < letters; ++i) child.FeedOnce();
    child.Wait(2);
    return "";
}

const PlaySteps steps{
    {"feed", "COUNT [PICTURES] - feeds the hungry cloud so many letters, and keeps two pictures a second",
     &Feed}};

} // namespace
