#include "app/books/BookTableView.h"

#include "app/media/Textbox.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

static constexpr const char* InitialHintText = "Hint: ";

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

void BookTableView::SetHintText(TextboxData hint) {
    const bool isValid = TextboxData::IsValidTextboxData(hint);
    SetShown("HintTextContainer", isValid);
    if (!isValid) return;
    auto& line = hint.Lines.front();
    if (line.empty() || !line.front().Text.starts_with(InitialHintText))
        line.insert(line.begin(), {.Text = InitialHintText});
    const Ref<Element> content = TopElement->Q("HintTextContent");
    hintTextChildren = Textbox::AddTextAndSoundButtons(
        hint, [content](const Ref<Element>& element) { content->Add(element); }, true);
}

void BookTableView::SetInstructionText(const std::string& instructionText) {
    TopElement->Q<Label>("BlueTextLabel")->SetText(instructionText);
    SetShown("BlueTextContainer", !instructionText.empty());
}
