// LessonSurveyManager: asks a grown-up after each lesson how it went, and takes them to the next step they
// choose.
#pragma once

#include "app/companions/LessonSurveyView.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/RainbowTransitionView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LessonSurveyManager : public Script {
public:
    // Once the page has closed, calls back and raises LessonMapEvents::ClosedLessonSurvey. If the family goes
    // on to another scene, neither happens.
    void ShowLessonSurvey(int lessonIndex, std::function<void()> onSurveyClosed = {}) {
        Start(Open(lessonIndex, std::move(onSurveyClosed)));
    }

    // Removes the page at once, without calling back or raising the event.
    void HideLessonSurvey() {
        page->Hide();
        rainbow->Hide();
        cover = nullptr;
    }

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;
    Routine Open(int lessonIndex, std::function<void()> onSurveyClosed);
    Routine Close();
    Routine OpenAssessment();
    static void OpenNextLesson();
    void OnActivitiesChosen();
    void OpenChosenActivities(); // does nothing if the family hasn't chosen them, or the map isn't ready

    Ref<Document> mainDocument;
    Held<RainbowTransitionView> rainbow;
    Held<LessonSurveyView> page;
    Held<MapCover> cover; // held while the page is open
    std::function<void()> onClosed;
    bool hasChosenActivities = false; // from the family's choice until the activities open
};
