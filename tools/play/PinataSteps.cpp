// A player of the piñata game who reads well, and makes a given number of mistakes.

#include "app/games/word_pinata/WordPinataManager.h"
#include "engine/scene/Scenes.h"
#include "tools/play/Finger.h"
#include "tools/play/Shown.h"
#include "tools/play/Steps.h"

namespace {

class PinataPlayer {
public:
    explicit PinataPlayer(int mistakesToMake) : mistakes(mistakesToMake) {}

    // Plays until the game can be started again.
    void Play() {
        double seconds = 0;
        while (!Scenes::FindObject("Play Again")) {
            if (seconds > Patience) throw PlayError("the piñata doesn't break");
            TapWord();
            TapPinata();
            RunFor(Pause);
            seconds += Pause;
        }
    }

private:
    static constexpr double Pause = 0.25, Patience = 300;

    // Taps a word once it has risen far enough to be read.
    void TapWord() {
        const auto cards = Scenes::FindAll<WordRenderer>();
        const bool wantsMistake = mistakes > 0 && cards.size() > 1;
        for (auto& card : cards) {
            const bool isRight = card->GetWord() == game->CorrectWord();
            const bool isHigh = card->GetObject()->Get<Body>()->velocity.y < 5; // slows down as it rises
            const bool isWanted = isRight != wantsMistake;
            if (!card->CanBeTapped() || !isHigh || !isWanted) continue;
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
        const Vector2 position = Finger::WorldToScreen(object.Position());
        if (Shown::Screen().Contains(position)) Finger::Tap(position);
    }

    const Ref<WordPinataManager> game = Scenes::Find<WordPinataManager>();
    int mistakes;
};

std::string PlayPinata(App&, PlayWords& words) {
    PinataPlayer(int(words.Number("a number of mistakes"))).Play();
    return "";
}

const PlaySteps steps{
    {"play-pinata", "MISTAKES - plays the piñata game until it can be played again", &PlayPinata}};

} // namespace
