// WordBuildResponsiveLayout: shows the same width of the world on every screen, and places the game's rows
// between the top and bottom edges.
#pragma once

#include "app/games/word_building/WordBuildingFoundWordsManager.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Script.h"

class WordBuildResponsiveLayout : public Script {
public:
    void Fields(Archive& archive) override;

private:
    static constexpr float CameraDesiredWidth = 50, SceneryHeight = 44; // in units

    void Created() override;
    void Started() override { PlaceFoundWords(); }
    void FitCamera();
    void LayOutRows();
    void PlaceFoundWords() { foundWordsManager->ApplyTabletLayout(gameCamera->halfHeight); }
    static void SetContainerY(const Ref<Object>& container, float y);

    Ref<Camera> gameCamera;
    Ref<Object> cameraRig, slotContainer, tileContainer, platformContainer;
    float slotOffsetFromTop = 1.5f, slotMinY = 2;
    float tileVerticalOffset = 0, tileMinY = 0;
    float platformHeightAboveBottom = 2, topAnchorMinY = 1.5f;
    std::vector<Ref<Object>> topAnchoredDecals; // at the top edge, but never below topAnchorMinY
    std::vector<Ref<Object>> uncappedTopAnchoredDecals, bottomAnchoredDecals; // always at their edge
    Ref<WordBuildingFoundWordsManager> foundWordsManager;

    Vector3 baseRigPosition;
};
