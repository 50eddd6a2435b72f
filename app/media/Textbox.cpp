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
    auto isMarkup = [](char c) { return std::string_view("[]{}()*^").find(c) != std::string_view::npos; };
    std::string text = markup;
    std::erase_if(text, isMarkup);
    std::replace(text.begin(), text.end(), '/', '\n');
    BuildTextbox(TextboxData::ParseSingleBlockOfText(text));
}

void Textbox::Clear() {
    container->Clear();
    childViews.clear();
}

using TextRuns = std::vector<TypedTextboxSubstring>;

// Punctuation after a button stays next to it, while the rest of the text can wrap to the next line.
static TextRuns SplitBehindButtons(const TextRuns& line) {
    TextRuns parts;
    for (const TypedTextboxSubstring& run : line) {
        const bool isBehindButton = !parts.empty() && parts.back().TextType == TextboxSubstringType::Button;
        const size_t space = run.Text.find(' ');
        const bool hasSpaceInside = space != 0 && space != run.Text.npos;
        if (!isBehindButton || !hasSpaceInside) {
            parts.push_back(run);
            continue;
        }
        TypedTextboxSubstring punctuation = run, rest = run;
        punctuation.Text.resize(space);
        rest.Text.erase(0, space);
        parts.push_back(punctuation);
        parts.push_back(rest);
    }
    return parts;
}

// Runs without a space between them form a group, which must stay on one line.
static std::vector<TextRuns> GroupJoinedRuns(const TextRuns& line) {
    std::vector<TextRuns> groups;
    for (const TypedTextboxSubstring& run : line) {
        const bool joinsPrevious =
            !groups.empty() && !groups.back().back().Text.ends_with(' ') && !run.Text.starts_with(' ');
        if (!joinsPrevious) groups.emplace_back();
        groups.back().push_back(run);
    }
    return groups;
}

static Held<UIView> MakePart(const TypedTextboxSubstring& run, bool outsideTextbox) {
    if (run.TextType == TextboxSubstringType::Button) {
        auto button = ButtonSound::Instantiate();
        button->SetButtonStyles(run.SoundFileType, /*hideBackground*/ !outsideTextbox,
                                /*dropDown*/ outsideTextbox);
        return button;
    }
    auto words = TextboxText::Instantiate();
    const bool isGrey = outsideTextbox || run.TextType == TextboxSubstringType::Grey;
    words->SetText(run.Text, isGrey);
    return words;
}

// Taps between a row's buttons go through to whatever is below.
static Ref<Element> AddRow(const Ref<Element>& container, const char* className) {
    const auto row = container->Add<Element>();
    row->AddClass(className);
    row->SetTakesHits(false);
    return row;
}

std::vector<Held<UIView>>
Textbox::AddTextAndSoundButtons(const TextboxData& text, const Ref<Element>& container, bool outsideTextbox) {
    std::vector<Held<UIView>> views;
    for (const TextRuns& line : text.Lines) {
        const auto row = AddRow(container, "textbox__line");
        for (const TextRuns& group : GroupJoinedRuns(SplitBehindButtons(line))) {
            const auto parent = group.size() > 1 ? AddRow(row, "textbox__joined") : row;
            for (const TypedTextboxSubstring& run : group) {
                const auto view = MakePart(run, outsideTextbox);
                parent->Add(view->Top());
                views.push_back(view);
            }
        }
    }
    return views;
}

std::string Textbox::AsHint(const std::string& text) {
    return text.starts_with(InitialHintText) ? text : InitialHintText + text;
}

std::vector<Held<UIView>> Textbox::AddHint(TextboxData hint, const Ref<Element>& container) {
    TextRuns& firstLine = hint.Lines.front();
    const bool startsWithText =
        !firstLine.empty() && firstLine.front().TextType != TextboxSubstringType::Button;
    if (!startsWithText) firstLine.emplace(firstLine.begin()); // an empty text, which becomes "Hint: "
    // "Hint: " is part of the first text, so that both wrap together.
    std::string& firstText = firstLine.front().Text;
    firstText = AsHint(firstText);
    return AddTextAndSoundButtons(hint, container, /*outsideTextbox*/ true);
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
        auto fits = [&](const std::string& text) {
            const Vector2 lineSize = label->MeasureText(text, float(size));
            const float fullHeight = lineSize.y * float(maxLinesInOnePage);
            return lineSize.x <= container->Box().width && fullHeight <= maxHeight;
        };
        if (!std::ranges::all_of(textPossibilities, fits)) break;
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
