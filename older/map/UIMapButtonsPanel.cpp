#include "older/map/UIMapButtonsPanel.h"

#include "app/shell/AppManager.h"
#include "engine/base/Random.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/sound/SoundSource.h"

COMPONENT(UIMapButtonsPanel)

void UIMapButtonsPanel::Fields(Archive& archive) {
    EACH_FIELD(archive, mapTransform, booksTransform, gamesTransform, videoTransform, whiteBackground,
               shownPosition, hiddenPosition, verticalLayoutGroup, bumpDuration, bumpScale, bumpRotation);
}

void UIMapButtonsPanel::Setup() {
    if (!isInitialized) mobilePadding = verticalLayoutGroup->spacing; // before SetTabletTransforms changes it
    isInitialized = true;
    currentButton = mapTransform;
    isShown = true;
    if (AppManager::IsTablet())
        SetTabletTransforms();
    else
        SetMobileTransforms();
    whiteBackground->localScale = {};
    ObjectTweens::Scale(whiteBackground, {1, 1, 1}, SelectSeconds);
    SetPanelInteractiveState(true);
}

void UIMapButtonsPanel::SetPanelInteractiveState(bool isInteractive) {
    GetObject()->Get<CanvasGroup>()->interactable = isInteractive;
}

void UIMapButtonsPanel::SetTabletTransforms() {
    verticalLayoutGroup->spacing = TabletPadding;
    SetWhiteBackground();
}

void UIMapButtonsPanel::SetMobileTransforms() {
    verticalLayoutGroup->spacing = mobilePadding;
    SetWhiteBackground();
}

// --- Sliding in and out ---

void UIMapButtonsPanel::Slide(bool toShown, bool force) {
    if (!isInitialized || (isShown == toShown && !force)) return;
    isShown = toShown;
    slide.Stop();
    const Ref<Object> target = toShown ? shownPosition : hiddenPosition;
    const double seconds = force ? 0 : SlideSeconds;
    slide = ObjectTweens::LocalPosition(GetObject(), &Vector3::x, target->localPosition.x, seconds)
                .SetEase(Ease::InOutBack);
}

Task<> UIMapButtonsPanel::HideTabAsync() {
    HideTab();
    co_await slide.Ended();
}

// --- The open tab ---

void UIMapButtonsPanel::OnNewButtonSelected(Ref<Object> button) {
    if (!isShown && slide.IsActive()) return;
    currentButton = button;
    SetWhiteBackground();
}

void UIMapButtonsPanel::ForceBooksButtonSelected() {
    currentButton = booksTransform;
    SetWhiteBackground();
}

void UIMapButtonsPanel::SetWhiteBackground() {
    const Vector3 previousPosition = whiteBackground->Position();
    whiteBackground->SetParent(currentButton, Object::Keep::Local); // takes that button's size
    whiteBackground->SetSiblingIndex(0);
    whiteBackground->SetPosition(previousPosition);
    ObjectTweens::LocalPosition(whiteBackground, {}, SelectSeconds);
}

// --- Bumps ---

TaskHandle UIMapButtonsPanel::MapButtonBumpAnimation(double delay, Callback callback) {
    return Start(Bump(mapTransform, delay, std::move(callback)));
}
TaskHandle UIMapButtonsPanel::BooksButtonBumpAnimation(double delay, Callback callback) {
    return Start(Bump(booksTransform, delay, std::move(callback)));
}
TaskHandle UIMapButtonsPanel::GamesButtonBumpAnimation(double delay, Callback callback) {
    return Start(Bump(gamesTransform, delay, std::move(callback)));
}
TaskHandle UIMapButtonsPanel::VideosButtonBumpAnimation(double delay, Callback callback) {
    return Start(Bump(videoTransform, delay, std::move(callback)));
}

Routine UIMapButtonsPanel::Bump(Ref<Object> button, double delay, Callback onStart) {
    co_await Seconds(delay);
    Tweens::Stop(*button); // a bump ends where it starts, so it can't start halfway through another
    button->localScale = {1, 1, 1};
    button->SetLocalRotation(0);
    ObjectTweens::PunchRotation(button, Random::Range(-150.f, 150.f) * bumpRotation, bumpDuration);
    ObjectTweens::PunchScale(button, Vector3{2, 2, 0} * bumpScale, bumpDuration);
    if (onStart) onStart();
    co_await Seconds(StarsDelay);
    if (const auto stars = button->GetBelow<ParticleSystem>()) stars->Play();
    if (const auto sound = button->GetBelow<SoundSource>()) sound->Play();
}
