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
    for (auto& part : AddTextAndSoundButtons(text, container)) childViews.push_back(part);
}

void Textbox::BuildTextboxGraphemeMarkup(const std::string& markup) {
    std::string text = markup;
    std::erase_if(text,
                  [](char c) { return std::string_view("[]{}()*^").find(c) != std::string_view::npos; });
    std::replace(text.begin(), text.end(), '/', '\n');
    BuildTextbox(TextboxData::ParseSingleBlockOfText(text));
}

void Textbox::Clear() {
    container->Clear();
    childViews.clear();
}

// Punctuation after a button stays next to it, while the rest of the text can wrap to the next line.
static std::vector<TypedTextboxSubstring> SplitBehindButtons(const std::vector<TypedTextboxSubstring>& line) {
    std::vector<TypedTextboxSubstring> parts;
    for (const TypedTextboxSubstring& run : line) {
        const bool isBehindButton = !parts.empty() && parts.back().TextType == TextboxSubstringType::Button;
        const size_t blank = isBehindButton ? run.Text.find(' ') : run.Text.npos;
        parts.push_back(run);
        if (blank == 0 || blank == run.Text.npos) continue;
        parts.back().Text.resize(blank);
        parts.push_back(run);
        parts.back().Text.erase(0, blank);
    }
    return parts;
}

static Held<UIView> MakePart(const TypedTextboxSubstring& run, bool outsideTextbox) {
    if (run.TextType == TextboxSubstringType::Button) {
        auto button = ButtonSound::Instantiate();
        button->SetButtonStyles(run.SoundFileType, !outsideTextbox, outsideTextbox);
        return button;
    }
    auto words = TextboxText::Instantiate();
    words->SetText(run.Text, outsideTextbox || run.TextType == TextboxSubstringType::Grey);
    return words;
}

// Taps between its buttons go through to whatever is below.
static Ref<Element> AddRow(const Ref<Element>& container, const char* look) {
    const auto row = container->Add<Element>();
    row->AddClass(look);
    row->SetTakesHits(false);
    return row;
}

std::vector<Held<UIView>>
Textbox::AddTextAndSoundButtons(const TextboxData& text, const Ref<Element>& container, bool outsideTextbox) {
    std::vector<Held<UIView>> views;
    for (auto& runs : text.Lines) {
        const auto line = SplitBehindButtons(runs);
        const auto row = AddRow(container, "textbox__line");
        Ref<Element> joined; // holds parts without a space between them
        for (size_t i = 0; i < line.size(); ++i) {
            const bool joinsNext =
                i + 1 < line.size() && !line[i].Text.ends_with(' ') && !line[i + 1].Text.starts_with(' ');
            if (joinsNext && !joined) joined = AddRow(row, "textbox__joined");
            views.push_back(MakePart(line[i], outsideTextbox));
            (joined ? joined : row)->Add(views.back()->Top());
            if (!joinsNext) joined = nullptr;
        }
    }
    return views;
}

std::string Textbox::AsHint(const std::string& text) {
    return text.starts_with(InitialHintText) ? text : InitialHintText + text;
}

std::vector<Held<UIView>> Textbox::AddHint(TextboxData hint, const Ref<Element>& container) {
    auto& line = hint.Lines.front();
    if (line.empty() || line.front().TextType == TextboxSubstringType::Button) line.emplace(line.begin());
    line.front().Text = AsHint(line.front().Text); // one text, so that its lines wrap normally
    return AddTextAndSoundButtons(hint, container, true);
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
    for (auto& label : container->QAll<Label>())
        if (label->Name() != "LetterRoom") texts.push_back(label->Text()); // LetterRoom is never visible
    return texts;
}
