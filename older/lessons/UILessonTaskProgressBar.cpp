#include "older/lessons/UILessonTaskProgressBar.h"

#include "engine/scene/ObjectTemplate.h"

COMPONENT(UILessonTaskProgressBar)

void UILessonTaskProgressBar::Fields(Archive& archive) {
    EACH_FIELD(archive, markerTemplate, markCurrentEffect);
}

void UILessonTaskProgressBar::Init(int numActivities) {
    UpdateView(numActivities > 1);
    for (auto& marker : std::exchange(markers, {})) marker->GetObject()->Destroy();
    for (int i = 0; i < numActivities; ++i) {
        const auto marker = Resources::Load<ObjectTemplate>(markerTemplate)->Instantiate(GetObject());
        markers.push_back(marker->Get<UILessonActivityProgressMarker>());
        markers.back()->Init();
    }
    UpdateProgress(0);
}

void UILessonTaskProgressBar::UpdateProgress(int activityNumber) {
    for (int i = 0; i < int(markers.size()); ++i)
        if (i == activityNumber)
            markers[size_t(i)]->SetAsCurrent();
        else
            markers[size_t(i)]->SetAsNotCurrent(/*isFutureActivity*/ i > activityNumber);
    // Stars appear when the child gets to another page, but not for the first one, where the task starts.
    if (activityNumber <= 0 || activityNumber >= int(markers.size()) || !markCurrentEffect) return;
    markCurrentEffect->GetObject()->SetPosition(markers[size_t(activityNumber)]->GetObject()->Position());
    markCurrentEffect->Play();
}
