#include "app/media/Textbox.h"

#include "app/media/ButtonSound.h"
#include "app/media/TextboxText.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutTemplate.h"

#include <algorithm>

Held<Textbox> Textbox::Instantiate(bool hideOnAwake) {
    return Make<Textbox>(Resources::Load<LayoutTemplate>("Layouts/Components/Textbox")->Instantiate(),
                         hideOnAwake);
}

void Textbox::BuildTextbox(const std::string& markup) {
    BuildTextbox(TextboxData::ParseSoundButtonsAndGreyText(markup));
}

void Textbox::BuildTextbox(const TextboxData& text) {
    auto made = AddTextAndSoundButtons(text, [this](const Ref<Element>& element) { Add(element); });
    childViews.insert(childViews.end(), made.begin(), made.end());
}

void Textbox::BuildTextboxGraphemeMarkup(const std::string& markup) {
    std::string text = markup;
    std::erase_if(text,
                  [](char c) { return std::string_view("[]{}()*^").find(c) != std::string_view::npos; });
    std::replace(text.begin(), text.end(), '/', '\n');
    BuildTextbox(TextboxData::ParseSingleBlockOfText(text));
}

void Textbox::Add(const Ref<Element>& element) {
    container->Add(element);
    childElements.push_back(element);
}

void Textbox::Clear() {
    for (auto& element : childElements)
        if (element) element->RemoveFromParent();
    childElements.clear();
    childViews.clear();
}

std::vector<Held<UIView>> Textbox::AddTextAndSoundButtons(const TextboxData& text,
                                                          const std::function<void(const Ref<Element>&)>& add,
                                                          bool outsideTextbox) {
    std::vector<Held<UIView>> views;
    for (auto& line : text.Lines) {
        Ref<Element> row; // holds what follows on the line
        auto place = [&](const Held<UIView>& part) {
            if (row)
                row->Add(part->Top());
            else
                add(part->Top());
            views.push_back(part);
        };
        if (line.size() > 1 && line.front().TextType == TextboxSubstringType::Button) {
            Held<Element> rowOfButton = Make<Element>();
            rowOfButton->AddClass("textbox__line");
            add(rowOfButton);
            row = rowOfButton;
        }
        for (auto& run : line) {
            if (run.TextType == TextboxSubstringType::Button) {
                auto button = ButtonSound::Instantiate();
                button->SetButtonStyles(run.SoundFileType, !outsideTextbox, outsideTextbox);
                place(button);
            } else {
                auto words = TextboxText::Instantiate();
                words->SetText(run.Text, outsideTextbox || run.TextType == TextboxSubstringType::Grey);
                place(words);
                if (!row) row = words->Row();
            }
        }
    }
    return views;
}

std::vector<Held<UIView>> Textbox::AddHint(TextboxData hint, const Ref<Element>& container) {
    auto& line = hint.Lines.front();
    if (line.empty() || !line.front().Text.starts_with(InitialHintText))
        line.insert(line.begin(), {.Text = InitialHintText});
    return AddTextAndSoundButtons(
        hint, [container](const Ref<Element>& element) { container->Add(element); }, true);
}

void Textbox::SetFontSize(float points) {
    for (auto& view : childViews)
        if (auto* text = dynamic_cast<TextboxText*>(view.Get())) text->SetFontSize(points);
}

int Textbox::GetLargestSizeThatFits(const std::vector<std::string>& textPossibilities,
                                    std::vector<int> fontSizes, float maxHeight,
                                    int maxLinesInOnePage) const {
    std::sort(fontSizes.begin(), fontSizes.end());
    int largest = fontSizes.front();
    auto label = container->Q<Label>();
    if (!label) {
        Log::Error("Trying to get largest font size that fits, but there are no labels in the textbox.");
        return largest;
    }
    for (int size : fontSizes) {
        for (auto& text : textPossibilities) {
            const Vector2 needed = label->MeasureText(text, float(size));
            if (needed.x > container->Box().width || needed.y * float(maxLinesInOnePage) > maxHeight)
                return largest;
        }
        largest = size;
    }
    return largest;
}

Ref<Label> Textbox::GetFirstLabelWithCharacter(std::string_view character) const {
    for (auto& label : container->QAll<Label>())
        if (label->Text().find(character) != std::string::npos) return label;
    return nullptr;
}

std::vector<std::string> Textbox::GetAllLabelTexts() const {
    std::vector<std::string> texts;
    for (auto& label : container->QAll<Label>()) texts.push_back(label->Text());
    return texts;
}
