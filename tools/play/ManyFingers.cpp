// A step that plays a game like a child with both hands on the screen.

#include "tools/play/Finger.h"
#include "tools/play/Hands.h"
#include "tools/play/Steps.h"

#include <array>
#include <random>

namespace {

// Taps, drags and flings at random.
class PlayfulFinger {
public:
    PlayfulFinger(int fingerNumber, std::mt19937& chance) : number(fingerNumber), random(chance) {}

    bool IsDown() const { return framesLeft > 0; }

    void PutDown() {
        const bool isTap = Pick(3) > 0;
        framesLeft = isTap ? 1 + Pick(3) : 5 + Pick(30);
        position = RandomPosition();
        movePerFrame = isTap ? Vector2() : (RandomPosition() - position) / float(framesLeft);
        Hands::Point(number, PointerPhase::Down, position);
    }

    void MoveOrLift() {
        position += movePerFrame;
        --framesLeft;
        if (framesLeft > 0) return Hands::Point(number, PointerPhase::Move, position);
        Hands::Point(number, PointerPhase::Up, position);
        Hands::Point(number, PointerPhase::Gone, position);
    }

private:
    int Pick(int below) { return int(random() % unsigned(below)); }

    // Avoids the upper left corner, where the back button is.
    Vector2 RandomPosition() {
        while (true) {
            const Vector2 share{float(Pick(1000)) / 1000, float(Pick(1000)) / 1000};
            const bool isInCorner = share.x < 0.2f && share.y < 0.25f;
            if (!isInCorner) return share * Display::Size();
        }
    }

    int number;
    std::mt19937& random;
    Vector2 position, movePerFrame;
    int framesLeft = 0;
};

} // namespace

static std::string TouchAtRandom(App&, PlayWords& words) {
    std::mt19937 random(unsigned(words.Number("a seed")));
    const int touches = int(words.Number("a number of touches"));
    std::array fingers{PlayfulFinger(0, random), PlayfulFinger(1, random), PlayfulFinger(2, random)};
    int begun = 0;
    while (begun < touches) {
        for (PlayfulFinger& finger : fingers)
            if (finger.IsDown()) {
                finger.MoveOrLift();
            } else if (random() % 3 == 0) {
                finger.PutDown();
                ++begun;
            }
        Finger::Pause();
    }
    for (PlayfulFinger& finger : fingers)
        while (finger.IsDown()) finger.MoveOrLift();
    return "";
}

static const PlaySteps steps{
    {"touches",
     "SEED COUNT - touches the screen that many times at random, with three fingers, but not its upper left "
     "corner",
     &TouchAtRandom},
};
