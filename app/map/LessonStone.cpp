#include "app/map/LessonStone.h"

#include "app/qvui/events/LessonsMapEvents.h"
#include "app/user/UserManager.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/TextRenderer.h"
#include "engine/motion/Animator.h"

COMPONENT(LessonStone)

static constexpr Color ButtonColorUnlockedTop = Color::Bytes(49, 133, 255),
                       ButtonColorUnlockedStem = Color::Bytes(14, 101, 204),
                       ButtonColorLockedTop = Color::Bytes(214, 227, 255),
                       ButtonColorLockedStem = Color::Bytes(184, 203, 242);

void LessonStone::Fields(Archive& archive) {
    EACH_FIELD(archive, animator, coverRenderer, stemRenderer, lockedPadlockIconRenderer, childAvatarRenderer,
               grownupAvatarRenderer, unlockedNumberText, lockedNumberText, avatarPin, timerPin, star,
               sortingGroup);
}

void LessonStone::Setup(StoneState newState, int index, int number) {
    if (newState == StoneState::HIDDEN) return GetObject()->SetActive(false);
    state = newState;
    placementIndex = index;
    visibleNumber = number;
    unlockedNumberText->text = std::to_string(number);
    lockedNumberText->text = unlockedNumberText->text;
    lockedPadlockIconRenderer->color = ButtonColorLockedStem;
    ShowAsLocked(state == StoneState::LOCKED);
    if (state == StoneState::COMPLETED) ShowAsCompleted();
}

void LessonStone::ShowAsCompleted() {
    star->SetActive(true);
    stemRenderer->GetObject()->SetActive(false);
    const auto cover = coverRenderer->GetObject();
    cover->localPosition.y -= CompletedCoverMoveDownDistance;
    cover->localScale = cover->localScale * CompletedCoverScaleFactor;
}

void LessonStone::ShowAsLocked(bool isLocked) {
    coverRenderer->color = isLocked ? ButtonColorLockedTop : ButtonColorUnlockedTop;
    stemRenderer->color = isLocked ? ButtonColorLockedStem : ButtonColorUnlockedStem;
    for (auto& object : {lockedPadlockIconRenderer->GetObject(), lockedNumberText->GetObject()})
        object->SetActive(isLocked);
    unlockedNumberText->GetObject()->SetActive(!isLocked);
}

void LessonStone::EnablePin() {
    // The stone with the pin is drawn above the others. The first stone is even above the dark overlay of the
    // spotlight that new families see.
    const bool isFirstLesson = visibleNumber == 1;
    sortingGroup->order = isFirstLesson ? SortingGroupAboveOverlay : SortingGroupPinActive;
    if (state == StoneState::HIDDEN || state == StoneState::LOCKED) return; // these stones have no pin
    // The next lesson doesn't look locked even if it only opens tomorrow. Its pin then shows a timer.
    ShowAsLocked(false);
    const bool opensTomorrow = state == StoneState::TOMORROW;
    avatarPin->SetActive(true);
    timerPin->SetActive(opensTomorrow);
    PlayAnimation(opensTomorrow ? "pinTimerAppear" : "pinAvatarAppear", /*isPinAnimation*/ true);
}

void LessonStone::DisablePin() {
    avatarPin->SetActive(false);
    timerPin->SetActive(false);
}

void LessonStone::SetAvatars(const Sprite& childAvatar, const Sprite& grownupAvatar) {
    childAvatarRenderer->sprite = childAvatar;
    grownupAvatarRenderer->sprite = grownupAvatar;
}

void LessonStone::PlayAnimation(const std::string& animationName, bool isPinAnimation) {
    if (!animator) return;
    animator->SetEnabled(true);
    const int layer = isPinAnimation ? 1 : 0;
    animator->Play("Stone-" + animationName, layer);
}

Routine LessonStone::PlayToItsEnd(std::string animationName) {
    PlayAnimation(animationName);
    co_await NextFrame();
    while (animator && animator->IsIn("Stone-" + animationName)) co_await NextFrame();
}

Routine LessonStone::PlayCompletedAnimation() { return PlayToItsEnd("complete"); }

Routine LessonStone::PlayActivateAnimation() {
    if (sortingGroup) sortingGroup->order = SortingGroupPinActive;
    ShowAsLocked(false);
    return PlayToItsEnd("becomeActive");
}

void LessonStone::TapDown(Vector3) {
    if (ShouldPlayTapAnimation()) PlayAnimation("tapDown");
}

void LessonStone::ReleaseHold() {
    if (ShouldPlayTapAnimation()) PlayAnimation("tapUp");
}

void LessonStone::TapUp(Vector3) {
    ReleaseHold();
    LessonsMapEvents::StoneClicked(placementIndex, state, visibleNumber, GetAnalyticsAvailabilityString());
}

std::string LessonStone::GetAnalyticsAvailabilityString() const {
    if (state == StoneState::TOMORROW) return "time_locked";
    if (state != StoneState::LOCKED) return "available";
    auto child = Child();
    const bool isAhead = child && child->CurrentLessonIndex() < placementIndex;
    return isAhead ? "future_locked" : "available";
}
