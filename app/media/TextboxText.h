// TextboxText: one run of text in a text box. What follows on the same line is added to it.
#pragma once

#include "app/qvui/UIView.h"

class Label;

class TextboxText : public UIView {
public:
    using UIView::UIView;
    static Held<TextboxText> Instantiate(bool hideOnAwake = false);

    void SetText(const std::string& text, bool isGrey = false);
    void SetFontSize(float points);
    Ref<Element> Row() const { return container; } // for what follows on its line

protected:
    void SetVisualElements() override;

private:
    Ref<Element> container;
    Ref<Label> text;
};
