// TextboxText: one run of text in a text box. What follows on the same line is added to its "TextContainer".
#pragma once

#include "app/qvui/UIView.h"

class Label;

class TextboxText : public UIView {
public:
    using UIView::UIView;
    static Held<TextboxText> Instantiate(bool hideOnAwake = false);

    void SetText(const std::string& text, bool isGrey = false);
    void SetFontSize(float points);

protected:
    void SetVisualElements() override;

private:
    Ref<Label> text;
};
