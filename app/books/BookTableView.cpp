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

void BookTableView::SetPageCount(int totalPages) {
    TopElement->Q<Label>("PageCountLabel")->SetText(fmt::format("{} pages", totalPages));
}

void BookTableView::SetHintText(const TextboxData& hint) {
    const bool isValid = TextboxData::IsValidTextboxData(hint);
    TopElement->Q("HintTextContainer")->SetDisplayed(isValid);
    if (isValid) hintTextChildren = Textbox::AddHint(hint, TopElement->Q("HintTextContent"));
}

void BookTableView::SetInstructionText(const std::string& instructionText) {
    TopElement->Q<Label>("BlueTextLabel")->SetText(instructionText);
    TopElement->Q("BlueTextContainer")->SetDisplayed(!instructionText.empty());
}
