#include "app/games/vavoro_vazur/SceneryObject.h"

#include "app/games/vavoro_vazur/LetterCharacter.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SortingGroup.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/physics/Body.h"
#include "engine/sound/SoundSource.h"

COMPONENT(SceneryObject)
COMPONENT(InteractableObject)

static constexpr float MaxReactForce = 5; // per unit that the view moves

// Returns how far the view has moved since the last call.
static float UpdateViewX(float& lastViewX) {
    const float viewX = Camera::Main()->GetObject()->Position().x;
    const float movement = viewX - lastViewX;
    lastViewX = viewX;
    return movement;
}

void SceneryObject::Fields(Archive& archive) {
    EACH_FIELD(archive, tapAnimationName, tappedClip, triggerOnTouchDown, tapEffect, objToColor, parentObj,
               parentMsg, forceReceiverObj, ignoreTapTime);
}

const Messages& SceneryObject::Handlers() const {
    static const Messages all{{"IngoreUserInputMsg", &SceneryObject::IngoreUserInputMsg}};
    return all;
}

void SceneryObject::Started() {
    animator = GetObject()->GetBelow<Animator>();
    if (animator) animator->Restart(Random::Value());
    UpdateViewX(lastViewX);
}

void SceneryObject::Frame() {
    const float viewMovement = UpdateViewX(lastViewX);
    if (forceReceiverObj) forceReceiverObj->AddForce({viewMovement * MaxReactForce, 0});
}

// --- Colors ---

void SceneryObject::Paint(Color newColor) {
    Colored()->Get<Renderer>()->color = newColor;
    if (tapEffect) tapEffect->Effect().colors = {newColor};
}

void SceneryObject::SetColor(int paletteNumber) {
    if (auto palettes = Colored()->Get<ColorPalettes>()) Paint(palettes->GetPaletteColor(paletteNumber));
}

void SceneryObject::AnimateToColor(int paletteNumber, float colorAnimateTime) {
    const auto palettes = Colored()->Get<ColorPalettes>();
    if (!palettes) return;
    Tweens::Stop(*this);
    Tweens::To([this] { return Colored()->Get<Renderer>()->color; }, [this](Color value) { Paint(value); },
               palettes->GetPaletteColor(paletteNumber), colorAnimateTime)
        .SetEase(Ease::Linear)
        .SetOwner(*this);
}

void SceneryObject::OverrideSortingLayer(int order) { GetObject()->Get<SortingGroup>()->order = order; }

// --- Taps ---

static bool IsTap(const WorldPointer& pointer) {
    constexpr double DebounceTime = 0.25; // in seconds; a longer touch isn't a tap
    const Touch* touch = Input::Find(pointer.id);
    return touch && touch->Seconds() <= DebounceTime;
}

void SceneryObject::PointerDown(const WorldPointer&) {
    if (triggerOnTouchDown) ReactToFinger();
}

void SceneryObject::PointerClicked(const WorldPointer& pointer) {
    if (!triggerOnTouchDown && IsTap(pointer)) ReactToFinger();
}

void SceneryObject::ReactToFinger() {
    if (!ignoreInput && tappedClip) OnSceneryObjectTapped();
}

// A letter held over the object doesn't count until it's let go.
void SceneryObject::ReactToLetter(const Contact& with) {
    const bool isLetterInAir = with.tag == "LetterDetector"; // letters on the ground have no detector
    const bool hasReacted = letterReactedTo == with.object;
    if (!isLetterInAir || hasReacted) return;
    const auto letter = with.object->GetInParents<LetterCharacter>();
    if (letter->GetState() == LetterCharacter::LetterCharacterState::Dragging) return;
    letterReactedTo = with.object;
    OnSceneryObjectTapped();
}

void SceneryObject::TriggerLeft(const Contact& with) {
    if (letterReactedTo == with.object) letterReactedTo = nullptr;
}

void SceneryObject::OnSceneryObjectTapped() {
    if (Clock::Time() < tappableFrom) return;
    float busyTime = ignoreTapTime;
    if (animator) {
        animator->Play(tapAnimationName);
        busyTime = std::max(busyTime, animator->StateLength());
    }
    tappableFrom = Clock::Time() + busyTime;
    if (tappedClip) GetObject()->Get<SoundSource>()->PlayOnce(tappedClip);
    if (parentObj) parentObj->Send(parentMsg, /*duration*/ ignoreTapTime);
    if (tapEffect) tapEffect->Play();
}

// --- Hanging and rolling objects ---

void InteractableObject::Fields(Archive& archive) {
    EACH_FIELD(archive, tapAnimationName, tappedClip, objToAffect, force);
}

const Messages& InteractableObject::Handlers() const {
    static const Messages all{{"IngoreUserInputMsg", &InteractableObject::IngoreUserInputMsg}};
    return all;
}

void InteractableObject::Frame() {
    const float viewMovement = UpdateViewX(lastViewX);
    if (objToAffect) objToAffect->AddForce({-viewMovement * MaxReactForce, 0});
}

void InteractableObject::PointerClicked(const WorldPointer& pointer) {
    if (!ignoreInput && IsTap(pointer)) OnObjectTapped();
}

void InteractableObject::OnObjectTapped() {
    const auto animator = GetObject()->Get<Animator>();
    if (animator && !tapAnimationName.empty()) animator->Play(tapAnimationName);
    GetObject()->Get<SoundSource>()->PlayOnce(tappedClip);
    if (objToAffect && force != 0) objToAffect->Push({force, 0});
}
