// MapFog: clouds over lessons that are far ahead. A grown-up can clear them, and can then open any lesson
// without passing the gate again.
#pragma once

#include "engine/draw/Picture.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/scene/Script.h"

class MapCameraManager;
class MapLandscape;

class MapFog : public Script {
public:
    void Build(int currentLessonIndex, float stoneHeight); // replaces the old fog

    void Fields(Archive& archive) override;

private:
    static constexpr float FogOfWarOffset = 45; // above the current stone

    void Started() override;
    void RequestFogOfWarDismissal(); // after a tap on the fog's button; shows the gate first
    void DismissFogOfWar(bool showToaster);
    void BringBackFogOfWar();

    Ref<MapCameraManager> cameraManager;
    Ref<MapLandscape> landscape;
    Asset<ObjectTemplate> fogOfWarPrefab;
    Sprite grownupGateFogOfWarSprite;
    int firstLessonWithoutFogOfWar = 0; // once the child's lesson has this index, there's no more fog

    Ref<Object> fogOfWar;
    // Whether analytics know that the fog is cleared, which they call a preview of the map.
    bool isPreviewModeActive = false;
};
