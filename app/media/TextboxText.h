// TextboxText: one run of text in a text box.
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
