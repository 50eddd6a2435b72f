#include "app/games/word_building/WordBuildResponsiveLayout.h"

#include "engine/device/Screen.h"

COMPONENT(WordBuildResponsiveLayout)

void WordBuildResponsiveLayout::Fields(Archive& archive) {
    EACH_FIELD(archive, gameCamera, cameraRig, slotContainer, tileContainer, platformContainer,
               slotOffsetFromTop, slotMinY, tileVerticalOffset, tileMinY, platformHeightAboveBottom,
               topAnchorMinY, topAnchoredDecals, uncappedTopAnchoredDecals, bottomAnchoredDecals,
               foundWordsManager);
}

void WordBuildResponsiveLayout::Created() {
    baseRigPosition = cameraRig->Position();
    FitCamera();
    LayOutRows();
    Screen::Changed.Add(*this, [this] {
        FitCamera();
        LayOutRows();
        PlaceFoundWords();
    });
}

// The game keeps clear of a notch on the right. The strip below the notch shows more of the scenery.
void WordBuildResponsiveLayout::FitCamera() {
    const Vector2 screen = Screen::Size();
    const float inset = Screen::Orientation() == ScreenOrientation::LandscapeRight
                            ? std::max(0.f, screen.x - Screen::SafeArea().Right())
                            : 0;
    const float unitsPerPixel = CameraDesiredWidth / std::max(1.f, screen.x - inset);
    cameraRig->SetPosition(baseRigPosition + Vector3(inset / 2 * unitsPerPixel, 0));
    gameCamera->halfHeight = screen.y / 2 * unitsPerPixel;
}

// A portrait window shows more than the scenery, but all rows stay within it.
void WordBuildResponsiveLayout::LayOutRows() {
    const float middle = cameraRig->Position().y;
    const float halfHeight = std::min(gameCamera->halfHeight, SceneryHeight / 2);
    const float top = middle + halfHeight, bottom = middle - halfHeight;
    const float platforms = bottom + platformHeightAboveBottom;
    const float slots = std::max(top - slotOffsetFromTop, slotMinY);
    SetContainerY(platformContainer, platforms);
    SetContainerY(slotContainer, slots);
    SetContainerY(tileContainer, std::max(tileVerticalOffset + (platforms + slots) / 2, tileMinY));
    for (auto& decal : topAnchoredDecals) SetContainerY(decal, std::max(top, topAnchorMinY));
    for (auto& decal : uncappedTopAnchoredDecals) SetContainerY(decal, top);
    for (auto& decal : bottomAnchoredDecals) SetContainerY(decal, bottom);
}

void WordBuildResponsiveLayout::SetContainerY(const Ref<Object>& container, float y) {
    Vector3 position = container->Position();
    position.y = y;
    container->SetPosition(position);
}
