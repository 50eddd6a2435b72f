// Parts of pages for developers: frame rate displays, and a keypad for choosing a lesson.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"

// Shows the frame rate and the current lesson, with a button. Hidden in public builds.
class UIAdminDebug : public Script {
public:
    void Show();
    void AddButtonFunction(std::function<void()> action); // replaces the previous action
    void AddButtonText(const std::string& text);
    void AddCurrentLessonUI(int currentLesson);

    void Fields(Archive& archive) override;

private:
    void Started() override;
    void Frame() override;

    Ref<CanvasText> fpsTextUI, lessonTextUI;
    Ref<CanvasButton> button;
    int frames = 0;
    double duration = 0;
};

class UIAdminPanel : public Script {
public:
    void Show(Ref<Object> owner);
    void LessonButtonNumberClicked(int number); // a digit, or a negative number to clear the digits
    void OnCloseButtonClicked() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr int NoLesson = -1, HighestLesson = 99;

    void Disabled() override;

    Ref<CanvasText> lessonNumberText;
    Ref<Object> dataResetText;
    std::vector<Ref<Object>> objsToToggleOnShow; // hidden while the keypad is open
    Ref<Object> panelOwner;
    int lessonNumber = NoLesson;
};

// Shows the frame time in its object's text.
class FpsDisplay : public Script {
    void Frame() override;
    double deltaTime = 0; // a moving average
};
