// AllLessonsCompleteView: the party when every lesson is done: the child's name dances, and paper rains.
#pragma once

#include "app/qvui/UIView.h"

class AllLessonsCompleteView : public UIView {
public:
    using UIView::UIView;

    void SetToasterMode(bool isTeacher); // a teacher needs no words, only the way out
    void ShowToaster();
    void Hide() override;

protected:
    void RegisterButtonCallbacks() override;

private:
    Task<> FadeOut();

    bool isClosing = false;
};
