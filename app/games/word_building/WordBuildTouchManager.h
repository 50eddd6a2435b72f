// WordBuildTouchManager: gives each letter the fingers that land on it, and passes taps on to other objects.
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
        bool hasMoved = false; // false while it could still be a tap
        FingerTrail trail;     // of the leading finger, in screen coordinates
    };

    void Frame() override;
    void BeginTouch(const Touch& touch, Vector2 worldPosition);
    ActiveDrag& DragOf(const Ref<WordBuildLetterTile>& tile);
    void UpdateDrag(ActiveDrag& drag, const Touch& touch, Vector2 worldPosition);
    void DropTile(const ActiveDrag& drag, const Touch& lastTouch);

    Ref<Camera> gameCamera;
    std::vector<ActiveDrag> activeDrags; // one for each held tile
};
