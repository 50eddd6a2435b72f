// RuzuCharacterManager: decides when Ruzu appears on the map. She leaves when something opens there, then
// comes back. After a lesson, she has the map to herself for a moment to show the new cards in her pocket.
// The first time, she introduces herself.
#pragma once

#include "app/companions/RuzuButtonView.h"
#include "app/companions/RuzuWidgetBehavior.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/FadingView.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/ui/Document.h"

class SoundClip;

class RuzuCharacterManager : public Script {
public:
    // Whether the child has met Ruzu and there are activities to do.
    bool ShouldShowRuzuButton() const;
    static bool IsInRewardsSequence();
    bool IsCardsAnimationProtected() const; // true while Ruzu's cards come out of her pocket

    // --- Manual control, for tools such as `play` ---
    void TriggerIdle() { ruzuWidgetBehavior->TriggerIdle(); }
    void HideRuzuButton();              // Ruzu returns when something changes on the map
    void ProtectCardsAnimationWindow(); // starts the time in which IsCardsAnimationProtected is true
    void ShowIntroduction();            // shows only the text
    // Plays Ruzu's introduction again, even if the child has seen it.
    void ReplayIntroductionFlowForCurrentChild();
    // Both of these let Ruzu introduce herself again after the next lesson. The first one also ends an
    // introduction that's under way.
    void ResetIntroductionStateForCurrentChild();
    void ClearSuggestedActivitiesIntroPrefForCurrentChild();

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;
    void RegisterEvents();

    bool HasActivities() const;
    bool HasRoomForRuzu() const; // whether the map is open, with nothing in front of it
    bool CanShowRuzuButton() const;
    bool ShouldRunRuzuIdleLoop() const;
    void UpdateRuzuButtonVisibility(bool animate);
    void ShowRuzuButton(bool animate);
    void FillPocket();

    Routine PresentActivities();
    Routine RevealRuzuWithCards();
    void AnimateCards();
    Routine Introduce();
    void OnSheetOpening();
    void OnSheetClosed();

    Ref<Document> mainDocument;
    Ref<RuzuWidgetBehavior> ruzuWidgetBehavior;
    Asset<SoundClip> introductionClip;

    Held<RuzuButtonView> button;
    Held<FadingView> transitionSkrim, introduction;
    MapTab currentTab = MapTab::Lessons;
    Ref<MapCover> ownCover;     // set while Ruzu has the map to herself
    bool hasNewCards = false;   // Ruzu shows them as soon as nothing covers the map
    bool isIntroducing = false; // true from when Ruzu first appears until someone taps
    bool isInSheet = false;
    double cardsAnimationProtectedUntil = 0;
};
