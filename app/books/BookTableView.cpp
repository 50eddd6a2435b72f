#include "app/books/BookTableView.h"

#include "app/media/Textbox.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

void BookTableView::RegisterButtonCallbacks() {
    TopElement->Q<Button>("ExitButton")->Clicked.Add(*this, [] {
        LessonEvents::ClosedCanvasBookInReferenceMode();
        LessonEvents::RequestDestroyBookViewer();
        BookEvents::ExitButtonTapped();
    });
}

void BookTableView::SetShown(std::string_view element, bool visible) {
    TopElement->Q(element)->Style().display = visible ? DisplayStyle::Flex : DisplayStyle::None;
}

void BookTableView::SetPageCount(int totalPages) {
    TopElement->Q<Label>("PageCountLabel")->SetText(fmt::format("{} pages", totalPages));
}

void BookTableView::SetHintText(const TextboxData& hint) {
    const bool isValid = TextboxData::IsValidTextboxData(hint);
    SetShown("HintTextContainer", isValid);
    if (isValid) hintTextChildren = Textbox::AddHint(hint, TopElement->Q("HintTextContent"));
}

void BookTableView::SetInstructionText(const std::string& instructionText) {
    TopElement->Q<Label>("BlueTextLabel")->SetText(instructionText);
    SetShown("BlueTextContainer", !instructionText.empty());
}
