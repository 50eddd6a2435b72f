// AllLessonsCompleteView: the party when all lessons are done: the child's name dances, and confetti rains.
#pragma once

#include "app/qvui/UIView.h"

class AllLessonsCompleteView : public UIView {
public:
    using UIView::UIView;

    void SetToasterMode(bool isTeacher); // teachers get only a button to leave, no text
    void ShowToaster();
    void Hide() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    Task<> FadeOut();

    bool isClosing = false;
};
