#include "older/widgets/UIAdmin.h"

#include "app/base/BuildInfo.h"
#include "engine/base/Clock.h"
#include "older/widgets/UIHelpers.h"

#include <fmt/core.h>

COMPONENT(UIAdminDebug)
COMPONENT(UIAdminPanel)
COMPONENT(FpsDisplay)

void UIAdminDebug::Fields(Archive& archive) { EACH_FIELD(archive, fpsTextUI, lessonTextUI, button); }

void UIAdminDebug::Started() {
    if (!BuildInfo::IsDevelopmentBuild()) GetObject()->SetActive(false);
}

void UIAdminDebug::Show() {
    lessonTextUI->text = "-1";
    GetObject()->SetActive(BuildInfo::IsDevelopmentBuild());
}

void UIAdminDebug::Frame() {
    ++frames;
    duration += Clock::UnscaledFrameLength();
    if (duration < 1) return;
    fpsTextUI->text = fmt::format("FPS\n{:.0f}", frames / duration);
    frames = 0;
    duration = 0;
}

void UIAdminDebug::AddButtonFunction(std::function<void()> action) {
    button->Clicked.Clear();
    button->Clicked.Add(*this, std::move(action));
}

void UIAdminDebug::AddButtonText(const std::string& text) {
    button->GetObject()->GetBelow<CanvasText>()->text = text;
}

void UIAdminDebug::AddCurrentLessonUI(int currentLesson) {
    lessonTextUI->text = fmt::format("Lesson\n{}", currentLesson);
}

const Messages& UIAdminPanel::Handlers() const {
    static const Messages all{{"LessonButtonNumberClicked", &UIAdminPanel::LessonButtonNumberClicked},
                              {"OnCloseButtonClicked", &UIAdminPanel::OnCloseButtonClicked}};
    return all;
}

void UIAdminPanel::Fields(Archive& archive) {
    EACH_FIELD(archive, lessonNumberText, dataResetText, objsToToggleOnShow);
}

void UIAdminPanel::Show(Ref<Object> owner) {
    panelOwner = owner;
    GetObject()->SetActive(true);
    lessonNumber = NoLesson;
    UIHelpers::Show(dataResetText, false);
    for (auto& object : objsToToggleOnShow) object->SetActive(false);
}

void UIAdminPanel::LessonButtonNumberClicked(int number) {
    const bool isClearButton = number < 0;
    if (isClearButton) {
        lessonNumber = NoLesson;
        lessonNumberText->text = "Lesson = ";
        return;
    }
    const int previousDigits = lessonNumber == NoLesson ? 0 : lessonNumber;
    lessonNumber = std::min(previousDigits * 10 + number, HighestLesson);
    lessonNumberText->text = "Lesson = " + std::to_string(lessonNumber);
}

void UIAdminPanel::Disabled() {
    for (auto& object : objsToToggleOnShow) UIHelpers::Show(object, true);
}

void FpsDisplay::Frame() {
    deltaTime += (Clock::UnscaledFrameLength() - deltaTime) * 0.1;
    if (deltaTime > 0)
        GetObject()->Get<CanvasText>()->text =
            fmt::format("{:.1f} ms ({:.0f} fps)", deltaTime * 1000, 1 / deltaTime);
}
