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
    bool IsCardsAnimationProtected() const; // while her cards come out of her pocket

    // --- Manual control ---
    void TriggerIdle() { ruzuWidgetBehavior->TriggerIdle(); }
    void HideRuzuButton(); // until something changes on the map
    void ProtectCardsAnimationWindow();
    void ShowIntroduction(); // shows only the text
    // Plays Ruzu's introduction again, even if the child has seen it.
    void ReplayIntroductionFlowForCurrentChild();
    void ResetIntroductionStateForCurrentChild();
    void ClearSuggestedActivitiesIntroPrefForCurrentChild();

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;
    void RegisterEvents();

    bool HasActivities() const;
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
    Ref<MapCover> ownCover;   // while she has the map to herself
    bool hasNewCards = false; // to show once nothing covers the map
    bool isIntroducing = false, isInSheet = false;
    double cardsAnimationProtectedUntil = 0;
};
