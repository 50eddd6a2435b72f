// WordBuildTouchManager: gives each letter the fingers that land on it, and tells all other things that they
// were tapped.
#pragma once

#include "app/games/word_building/WordBuildLetterTile.h"
#include "engine/draw/Camera.h"
#include "engine/input/DragFingers.h"
#include "engine/input/FingerTrail.h"
#include "engine/input/Input.h"

class WordBuildTouchManager : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, gameCamera); }

private:
    struct ActiveDrag {
        Ref<WordBuildLetterTile> tile;
        DragFingers fingers;
        bool hasMoved = false; // or a finger only taps, so far
        FingerTrail trail;     // on the screen, of the finger that leads
    };

    void Frame() override;
    void Begin(const Touch& touch, Vector2 worldPosition);
    void GoOn(ActiveDrag& drag, const Touch& touch, Vector2 worldPosition);

    Ref<Camera> gameCamera;
    std::vector<ActiveDrag> activeDrags; // one for each tile that is held
};
