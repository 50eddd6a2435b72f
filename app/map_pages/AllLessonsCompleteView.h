// AllLessonsCompleteView: the party when every lesson is done: the child's name dances, and paper rains.
#pragma once

#include "app/qvui/UIView.h"
#include "engine/motion/Tween.h"

class AllLessonsCompleteView : public UIView {
public:
    using UIView::UIView;

    void SpellName(const std::string& name);
    void ShowToaster(); // with the way out
    void Hide() override;

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    void AddLetter(const std::string& letter, int place);
    Task<> FadeOut();

    Ref<Element> nameRow;
    bool isClosing = false;
};
