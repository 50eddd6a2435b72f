// RuzuCharacterManager: when Ruzu shows herself on the map. She makes way for whatever opens there, and comes
// back. After a lesson she has the map for a moment, to show what is new in her pocket; the first time she
// says who she is.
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
    // Whether the child knows Ruzu, and there is something to do.
    bool ShouldShowRuzuButton() const;
    static bool IsInRewardsSequence();
    bool IsCardsAnimationProtected() const; // while her cards come out of her pocket

    // --- By hand ---
    void TriggerIdle() { ruzuWidgetBehavior->TriggerIdle(); }
    void HideRuzuButton(); // until something on the map changes
    void ProtectCardsAnimationWindow();
    void ShowIntroduction(); // her words alone
    // Says again who she is, whatever the child has seen.
    void ReplayIntroductionFlowForCurrentChild();
    void ResetIntroductionStateForCurrentChild();
    void ClearSuggestedActivitiesIntroPrefForCurrentChild();

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;

    bool HasActivities() const;
    bool CanShowRuzuButton() const;
    bool ShouldRunRuzuIdleLoop() const;
    void UpdateRuzuButtonVisibility(bool animate);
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
    Ref<MapCover> ownCover; // while she has the map to herself
    bool hasNews = false;   // since a lesson or a placement
    bool isIntroducing = false, isInSheet = false;
    double cardsAnimationProtectedUntil = 0;
};
