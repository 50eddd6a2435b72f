// WordBuildTouchManager: gives each finger the letter that it lands on, and tells all other things that they
// were tapped.
#pragma once

#include "app/games/word_building/WordBuildLetterTile.h"
#include "engine/draw/Camera.h"
#include "engine/input/FingerTrail.h"
#include "engine/input/Input.h"

class WordBuildTouchManager : public Script {
public:
    void LetGo(); // as if all fingers were lifted
    void Fields(Archive& archive) override { EACH_FIELD(archive, gameCamera); }

private:
    struct ActiveDrag {
        Ref<WordBuildLetterTile> tile;
        Vector2 touchedAt;     // in pixels
        bool hasMoved = false; // or it only taps, so far
        FingerTrail trail;     // on the screen
    };

    void Frame() override;
    void Begin(const Touch& touch, Vector2 worldPosition);
    void GoOn(const Touch& touch, Vector2 worldPosition);

    Ref<Camera> gameCamera;
    std::map<int, ActiveDrag> activeDrags; // by fingers
};
