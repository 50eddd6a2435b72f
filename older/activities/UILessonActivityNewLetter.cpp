#include "older/activities/UILessonActivityNewLetter.h"

#include "older/activities/UIPhonemeSliders.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/UILessonTaskActivitySystemModeling.h"
#include "older/lessons/UILetterRows.h"

COMPONENT(UILessonActivityNewLetter)

void UILessonActivityNewLetter::Fields(Archive& archive) {
    UILessonActivityModeled::Fields(archive);
    EACH_FIELD(archive, letters, sliders);
}

void UILessonActivityNewLetter::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivityModeled::Setup(activityOwner, activityInfo);
    const auto& info = Info<LessonActivityNewLetter>();
    std::vector<std::vector<LetterDisplayData>> words; // each letter is shown on its own
    for (const LetterDisplayData& letter : info.Shown.letters) words.push_back({letter});
    letters->Fill(words);
    sliders->Fill(info.Shown.sets, info.CanSlide || !IsSystemModeled(), info.DisplayGraphemesSeperately);
    ShowStart();
}

void UILessonActivityNewLetter::ShowStart() {
    sliders->Reset();
    ShowLetters(!Info<LessonActivityNewLetter>().Shown.letters.empty());
}

void UILessonActivityNewLetter::ShowLetters(bool areShown) {
    letters->GetObject()->SetActive(areShown);
    sliders->GetObject()->SetActive(!areShown);
}

ModelingSteps UILessonActivityNewLetter::Steps() {
    const auto& info = Info<LessonActivityNewLetter>();
    ModelingSteps steps;
    for (const std::string& clip : info.Shown.introClips) steps.push_back({clip});
    if (!steps.empty() && info.PlayLetterEmphasizeAnimation)
        steps.front().meanwhile = [this, &info](float) {
            letters->Emphasize(info.EmphasizeAnimationDelay, info.NextLetterAnimationDelay,
                               UILessonTaskActivitySystemModeling::DemonstrationTweens);
        };
    for (ModelingStep& step : sliders->Steps(info.StartSliderAnimationDelay, /*changeSpeedAt*/ 0)) {
        const auto moveSliders = step.meanwhile;
        step.meanwhile = [this, moveSliders](float seconds) {
            ShowLetters(false); // the sliders take their place
            moveSliders(seconds);
        };
        steps.push_back(step);
    }
    for (const std::string& clip : info.Shown.outroClips) steps.push_back({clip});
    return steps;
}
