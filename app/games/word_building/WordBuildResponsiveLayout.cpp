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

// The width of a notch on the right, in pixels.
static float NotchWidth() {
    if (Screen::Orientation() != ScreenOrientation::LandscapeRight) return 0;
    return std::max(0.f, Screen::Size().x - Screen::SafeArea().Right());
}

// The game keeps clear of a notch on the right. The strip around the notch shows more of the scenery.
void WordBuildResponsiveLayout::FitCamera() {
    const Vector2 screen = Screen::Size();
    const float gameWidth = std::max(1.f, screen.x - NotchWidth());
    const float unitsPerPixel = CameraDesiredWidth / gameWidth;
    cameraRig->SetPosition(baseRigPosition + Vector3(NotchWidth() / 2 * unitsPerPixel, 0));
    gameCamera->halfHeight = screen.y / 2 * unitsPerPixel;
}

void WordBuildResponsiveLayout::LayOutRows() {
    const float middle = cameraRig->Position().y;
    // A portrait window shows more than the scenery, but all rows stay within the scenery.
    const float halfHeight = std::min(gameCamera->halfHeight, SceneryHeight / 2);
    const float top = middle + halfHeight, bottom = middle - halfHeight;
    const float platformY = bottom + platformHeightAboveBottom;
    const float slotY = std::max(top - slotOffsetFromTop, slotMinY);
    const float halfwayUp = (platformY + slotY) / 2; // tiles float between the platforms and the slots
    const float tileY = std::max(tileVerticalOffset + halfwayUp, tileMinY);
    SetContainerY(platformContainer, platformY);
    SetContainerY(slotContainer, slotY);
    SetContainerY(tileContainer, tileY);
    for (auto& decal : topAnchoredDecals) SetContainerY(decal, std::max(top, topAnchorMinY));
    for (auto& decal : uncappedTopAnchoredDecals) SetContainerY(decal, top); // even below topAnchorMinY
    for (auto& decal : bottomAnchoredDecals) SetContainerY(decal, bottom);
}

void WordBuildResponsiveLayout::SetContainerY(const Ref<Object>& container, float y) {
    Vector3 position = container->Position();
    position.y = y;
    container->SetPosition(position);
}
