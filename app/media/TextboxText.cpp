#include "app/media/TextboxText.h"

#include "app/base/ChildDataHelpers.h"
#include "engine/base/Text.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

Held<TextboxText> TextboxText::Instantiate(bool hideOnAwake) {
    return Make<TextboxText>(Resources::Load<LayoutTemplate>("Layouts/Components/TextboxText")->Instantiate(),
                             hideOnAwake);
}

void TextboxText::SetVisualElements() {
    text = TopElement->Q<Label>("Text");
    TopElement->SetTakesHitsInTree(false); // lets taps through to whatever is below
}

void TextboxText::SetText(const std::string& newText, bool isGrey) {
    // The style sheet sets the spacing between runs, so that a run at the start of a line isn't indented.
    const std::string_view words = Trim(newText);
    text->SetText(words.empty() ? newText : ChildDataHelpers::Bold(std::string(words)));
    if (isGrey) text->AddClass("text-coal-fifty");
}

void TextboxText::SetFontSize(float points) { text->Style().fontSize = points; }
