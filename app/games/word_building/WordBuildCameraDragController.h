// WordBuildCameraDragController: lets a finger on the scenery pull the view a little to one side. The view
// then springs back.
#pragma once

#include "app/games/word_building/WordBuildTileManager.h"
#include "engine/draw/Camera.h"
#include "engine/input/DragFingers.h"
#include "engine/input/Input.h"

class WordBuildCameraDragController : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override { homeLocalPosition = gameCamera->GetObject()->localPosition; }
    void Disabled() override;
    void Frame() override;
    bool IsOnScenery(Vector2 touch) const;
    void AddFinger(const Touch& touch);
    void PullView();
    void RemoveFinger(const Touch& touch);
    void SpringBack();
    float Resist(float offset) const; // resistance grows with distance

    Ref<Camera> gameCamera;
    Ref<WordBuildTileManager> tileManager;
    float dragScale = 0.5f, softLimit = 0.5f, rubberbandFalloff = 0.55f, snapBackDuration = 0.45f;
    float unslottedTileDeadzone = 1, slottedTileDeadzone = 0.75f; // around tiles, which fingers often miss
    Vector3 homeLocalPosition;
    DragFingers fingers;  // on the scenery
    Vector2 pulledPixels; // how far they have pulled the view
};
