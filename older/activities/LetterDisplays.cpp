#include "older/activities/LetterDisplays.h"

#include "older/lessons/LessonActivities.h"
#include "older/lessons/UILessonTaskActivitySystemModeling.h"
#include "older/lessons/UILetterRows.h"

COMPONENT(UILessonActivityGraphemeDisplay)
COMPONENT(UILessonActivityLetterDisplay)

void UILessonActivityGraphemeDisplay::Fields(Archive& archive) {
    UILessonActivityModeled::Fields(archive);
    EACH_FIELD(archive, letters);
}

void UILessonActivityGraphemeDisplay::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivityModeled::Setup(activityOwner, activityInfo);
    letters->Fill(Info<LessonActivityGraphemeDisplay>().GraphemeSets);
}

ModelingSteps UILessonActivityGraphemeDisplay::Steps() {
    const auto& info = Info<LessonActivityGraphemeDisplay>();
    ModelingSteps steps;
    for (const std::string& clip : info.IntroClips) steps.push_back({clip});
    if (!steps.empty() && info.PlayLetterEmphasizeAnimation)
        steps.front().meanwhile = [this](float) {
            letters->Emphasize(/*delay*/ 0, /*delayOfNext*/ 1,
                               UILessonTaskActivitySystemModeling::DemonstrationTweens);
        };
    return steps;
}

void UILessonActivityLetterDisplay::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, letters);
}

void UILessonActivityLetterDisplay::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    letters->Fill({Info<LessonActivityLetterDisplay>().Letters});
}
