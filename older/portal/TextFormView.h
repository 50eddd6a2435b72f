// Forms with a single field, on the older pages for grown-ups.
#pragma once

#include "app/grownups/FormView.h"

class TextFormView : public FormView {
public:
    using FormView::FormView;

    void SetData(const std::string& text); // the current text
    Event<std::string> Submitted;

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override { return !TrimmedText(field).empty(); }
    void Send() override { Submitted(TrimmedText(field)); }

    Ref<TextField> field;
    std::string stored;
};

class EmailFormView : public TextFormView {
public:
    using TextFormView::TextFormView;

protected:
    bool CanBeSent() const override;
    std::string Problem() const override;
};
