// PlacementAssessmentModal: a card that slides in and offers to find the right first lesson. Its owner gets
// "TakePlacementAssessmentButtonClickedMsg".
#pragma once

#include "engine/motion/Tween.h"
#include "engine/scene/Script.h"

class PlacementAssessmentModal : public Script {
public:
    void Show(Ref<Object> owner, bool force = false);
    void Hide();
    void OnTakeAssessmentButtonClicked();
    void OnSkipAssessmentButtonClicked() { Hide(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr double SlideSeconds = 0.35;

    void ShowTo(Ref<Object> owner) { Show(owner); }
    Tween SlideTo(const Ref<Object>& target, double seconds);

    Ref<Object> shownPosition, hiddenPosition;
    Ref<Object> panelOwner;
    Tween slide;
};
