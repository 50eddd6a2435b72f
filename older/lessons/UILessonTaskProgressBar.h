// UILessonTaskProgressBar: a dot for each page of the open task.
#pragma once

#include "engine/draw/ParticleSystem.h"
#include "older/widgets/UILessonActivityProgressMarker.h"

class UILessonTaskProgressBar : public Script {
public:
    void Init(int numActivities); // hides the bar if there's only one page
    void UpdateProgress(int activityNumber);
    void UpdateView(bool showProgress) { GetObject()->SetActive(showProgress); }

    void Fields(Archive& archive) override;

private:
    std::vector<Ref<UILessonActivityProgressMarker>> markers; // one for each page
    std::string markerTemplate;
    Ref<ParticleSystem> markCurrentEffect;
};
