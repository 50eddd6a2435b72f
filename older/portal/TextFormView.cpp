#include "older/portal/TextFormView.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/ui/TextField.h"

void TextFormView::SetVisualElements() {
    FormView::SetVisualElements();
    field = TopElement->Q<TextField>();
}

void TextFormView::SetData(const std::string& text) {
    stored = text;
    field->SetTextWithoutEvent(text);
    EnableSaveButton();
}

bool EmailFormView::CanBeSent() const { return HelpersAndExtensions::IsValidEmail(TrimmedText(field)); }
std::string EmailFormView::Problem() const {
    return TrimmedText(field) == stored ? "Same as current email address" : "";
}
