// A player of the piñata game, who reads well and makes as many mistakes as asked for.

#include "app/games/word_pinata/WordPinataManager.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

namespace {

class PinataPlayer {
public:
    PinataPlayer(int mistakesToMake, std::string picturesToKeep)
        : mistakes(mistakesToMake), pictures(std::move(picturesToKeep)) {}

    // Until the game can be played again.
    void Play() {
        for (double seconds = 0; !Scenes::FindObject("Play Again"); seconds += Pause) {
            if (seconds > Patience) throw PlayError("the piñata doesn't break");
            TapWord();
            TapPinata();
            Watch(Pause);
        }
        Watch(4);
    }

private:
    static constexpr double Pause = 0.25, Patience = 300;

    // Once it has risen, so that it could be read.
    void TapWord() {
        const auto cards = Scenes::FindAll<WordRenderer>();
        const bool errs = mistakes > 0 && cards.size() > 1;
        for (auto& card : cards) {
            const bool isRight = card->GetWord() == game->CorrectWord();
            const bool isHigh = card->GetObject()->Get<Body>()->velocity.y < 5;
            if (!card->CanBeTapped() || !isHigh || isRight == errs) continue;
            if (!isRight) --mistakes;
            return Tap(*card->GetObject());
        }
    }

    void TapPinata() {
        const Ref<Pinata> pinata = Scenes::Find<Pinata>();
        if (game->Points() == WordPinataManager::TotalPointsToWin && pinata->CanBeHit())
            Tap(*pinata->GetObject());
    }

    static void Tap(const Object& object) {
        const Vector2 place = Camera::Main()->WorldToView(object.Position());
        if (Rect{0, 0, 1, 1}.Contains(place)) Finger::Tap(place);
    }

    void Watch(double seconds) {
        for (double left = seconds; left > 0; left -= Pause) {
            RunFor(Pause);
            if (!pictures.empty()) Display::SavePicture(fmt::format("{}{:03}.png", pictures, ++picture));
        }
    }

    const Ref<WordPinataManager> game = Scenes::Find<WordPinataManager>();
    int mistakes;
    const std::string pictures;
    int picture = 0;
};

std::string PlayPinata(App&, PlayWords& words) {
    const int mistakes = int(words.Number("a number of mistakes"));
    PinataPlayer(mistakes, words.IsEmpty() ? "" : words.Word("where pictures go")).Play();
    return "";
}

const PlaySteps steps{
    {"play-pinata",
     "MISTAKES [PICTURES] - plays the piñata game until it can be played again, and keeps four "
     "pictures a second",
     &PlayPinata}};

} // namespace
