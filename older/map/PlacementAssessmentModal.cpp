#include "older/map/PlacementAssessmentModal.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(PlacementAssessmentModal)

const Messages& PlacementAssessmentModal::Handlers() const {
    using Self = PlacementAssessmentModal;
    static const Messages all{{"Show", &Self::ShowTo},
                              {"Hide", &Self::Hide},
                              {"OnTakeAssessmentButtonClicked", &Self::OnTakeAssessmentButtonClicked},
                              {"OnSkipAssessmentButtonClicked", &Self::OnSkipAssessmentButtonClicked}};
    return all;
}

void PlacementAssessmentModal::Fields(Archive& archive) {
    EACH_FIELD(archive, shownPosition, hiddenPosition);
}

Tween PlacementAssessmentModal::SlideTo(const Ref<Object>& target, double seconds) {
    slide.Stop();
    slide = ObjectTweens::LocalPosition(GetObject(), target->localPosition, seconds).SetEase(Ease::InOutBack);
    return slide;
}

void PlacementAssessmentModal::Show(Ref<Object> owner, bool force) {
    panelOwner = owner;
    GetObject()->SetActive(true);
    SlideTo(shownPosition, force ? 0 : SlideSeconds);
}

void PlacementAssessmentModal::Hide() {
    SlideTo(hiddenPosition, SlideSeconds).OnComplete([this] {
        GetObject()->SetActive(false);
        LessonMapEvents::ClosedPlacementAssessmentModal();
    });
}

void PlacementAssessmentModal::OnTakeAssessmentButtonClicked() {
    if (panelOwner) panelOwner->Send("TakePlacementAssessmentButtonClickedMsg", 0);
}
