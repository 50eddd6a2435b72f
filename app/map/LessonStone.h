// LessonStone: a numbered lesson on the map. It shows the lesson's state, and raises
// LessonsMapEvents::StoneClicked when tapped.
#pragma once

#include "app/map/MapInputReceiver.h"
#include "app/map_pages/StoneState.h"
#include "engine/draw/SpriteRenderer.h"

class Animator;
class SortingGroup;
class TextRenderer;

class LessonStone : public MapInputReceiver {
public:
    void Setup(StoneState state, int placementIndex, int visibleNumber); // the lesson's index and number
    void ShowAsLocked(bool isLocked); // changes only the stone's look, not its state

    // Shows the pin with the child's face, which marks the next lesson, or the last one once all are done.
    void EnablePin();
    void DisablePin();
    void SetAvatars(const Sprite& childAvatar, const Sprite& grownupAvatar);

    Routine PlayCompletedAnimation();
    Routine PlayActivateAnimation();
    void PlayAnimation(const std::string& animationName, bool isPinAnimation = false);
    std::string GetAnalyticsAvailabilityString() const;

    void TapDown(Vector3) override;
    void TapUp(Vector3) override;
    void ReleaseHold() override;

    void Fields(Archive& archive) override;

private:
    static constexpr float CompletedCoverMoveDownDistance = 0.5f, CompletedCoverScaleFactor = 0.9f;
    static constexpr int SortingGroupPinActive = 75, SortingGroupAboveOverlay = 302;

    bool ShouldPlayTapAnimation() const {
        return state != StoneState::COMPLETED && state != StoneState::JUST_COMPLETED;
    }
    void ShowAsCompleted();
    Routine PlayToItsEnd(std::string animationName);

    Ref<Animator> animator;
    Ref<SpriteRenderer> coverRenderer, stemRenderer, lockedPadlockIconRenderer, childAvatarRenderer,
        grownupAvatarRenderer;
    Ref<TextRenderer> unlockedNumberText, lockedNumberText;
    Ref<Object> avatarPin, timerPin, star; // timerPin is for a lesson that opens tomorrow
    Ref<SortingGroup> sortingGroup;

    StoneState state = StoneState::HIDDEN;
    int placementIndex = 0, visibleNumber = 0;
};
