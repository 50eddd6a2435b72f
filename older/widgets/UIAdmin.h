// Parts of pages for developers: how fast the app is, and a keypad to choose a lesson. Families' builds hide
// them.
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"

class UIAdminDebug : public Script {
public:
    void Show();
    void AddButtonFunction(std::function<void()> action); // in the place of the one before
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
    void LessonButtonNumberClicked(int number); // below 0: begins anew
    void OnCloseButtonClicked() { GetObject()->SetActive(false); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr int HighestLesson = 99;

    void Disabled() override;

    Ref<CanvasText> lessonNumberText;
    Ref<Object> dataResetText;
    std::vector<Ref<Object>> objsToToggleOnShow; // hidden while it is open
    Ref<Object> panelOwner;
    int lessonNumber = -1;
};

// Writes the length of frames into the corner of its canvas.
class FpsDisplay : public Script {
    void Frame() override;
    double deltaTime = 0; // smoothed
};
