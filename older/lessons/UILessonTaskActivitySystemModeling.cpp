#include "older/lessons/UILessonTaskActivitySystemModeling.h"

#include <fmt/core.h>

COMPONENT(UILessonTaskActivitySystemModeling)

const Messages& UILessonTaskActivitySystemModeling::Handlers() const {
    static const Messages all{
        {"OnPlayButtonClicked", &UILessonTaskActivitySystemModeling::OnPlayButtonClicked},
        {"OnRedoButtonClicked", &UILessonTaskActivitySystemModeling::OnRedoButtonClicked}};
    return all;
}

void UILessonTaskActivitySystemModeling::Fields(Archive& archive) {
    EACH_FIELD(archive, playButtonObj, redoButtonObj, progressObj, progressFill, timerText);
}

void UILessonTaskActivitySystemModeling::Setup(Ref<Object> page, float seconds) {
    length = seconds;
    owner = page;
    timerText->text = fmt::format("{:02}:{:02}", int(length) / 60, int(length) % 60);
    GetObject()->SetActive(true);
    ShowPlaying(false);
}

void UILessonTaskActivitySystemModeling::ShowPlaying(bool isPlaying) {
    progress.Stop();
    progressFill->fill = 0;
    playButtonObj->SetActive(!isPlaying);
    timerText->GetObject()->SetActive(!isPlaying);
    redoButtonObj->SetActive(isPlaying);
    progressObj->SetActive(isPlaying);
}

void UILessonTaskActivitySystemModeling::OnPlayButtonClicked() {
    ShowPlaying(true);
    progress = Tweens::Between(
                   0.f, 1, [this](float value) { progressFill->fill = value; }, length)
                   .SetEase(Ease::Linear)
                   .SetOwner(*this)
                   .SetId(DemonstrationTweens);
    if (owner) owner->Send("StartSystemModelingMsg");
}

void UILessonTaskActivitySystemModeling::OnRedoButtonClicked() {
    ShowPlaying(false);
    if (owner) owner->Send("RedoSystemModelingMsg");
}

void UILessonTaskActivitySystemModeling::Finished() {
    OnRedoButtonClicked();
    finished = true;
}
