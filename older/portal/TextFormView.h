// The forms of the older pages for grown-ups that have a single field.
#pragma once

#include "app/grownups/FormView.h"

class TextFormView : public FormView {
public:
    using FormView::FormView;

    void SetData(const std::string& text); // as it is now
    Event<std::string> Submitted;

protected:
    void SetVisualElements() override;
    bool CanBeSent() const override { return !Typed(field).empty(); }
    void Send() override { Submitted(Typed(field)); }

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
