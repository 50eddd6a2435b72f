// LessonSurveyManager: asks a grown-up after each lesson how it went, and leads on to the next step that was
// chosen.
#pragma once

#include "app/companions/LessonSurveyView.h"
#include "app/map_pages/MapCover.h"
#include "app/qvui/RainbowTransitionView.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class LessonSurveyManager : public Script {
public:
    // Calls back once the page has gone, unless it leads to another scene.
    void ShowLessonSurvey(int lessonIndex, std::function<void()> onSurveyClosed = {}) {
        Start(Open(lessonIndex, std::move(onSurveyClosed)));
    }

    // Puts the page away at once: nobody is called back, and no event is raised.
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
    void OpenActivitiesNext();
    void OpenActivitiesIfWanted();

    Ref<Document> mainDocument;
    Held<RainbowTransitionView> rainbow;
    Held<LessonSurveyView> page;
    Held<MapCover> cover;
    std::function<void()> onClosed;
    bool opensActivities = false;
};
