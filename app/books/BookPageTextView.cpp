#include "app/books/BookPageTextView.h"

#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

static constexpr int IdealMinFontSize = 16, GrownupFontSize = 24;
static constexpr int ChildFontSizes[] = {64, 40, 36, 32, 28, 24, 20, 16, 14, 12};
static constexpr Vector2 TooltipAnchorOffset{-1, -1};
static constexpr float TooltipTailHeight = 12; // the tail below the bubble, in points

void BookPageTextView::SetVisualElements() {
    BookPageBase::SetVisualElements();
    textbox = Make<Textbox>(TopElement->Q("Textbox"));
    grownupTextLabel = TopElement->Q<Label>("GrownupTextLabel");
    TopElement->Q("ContentContainer")->On<GeometryChanged>(*this, [this](GeometryChanged& event) {
        if (event.box.width > 0 && event.box.height > 0) BookEvents::TextPageLaidOut(this);
    });
}

void BookPageTextView::SetPageNumber(int curPage, int maxPage) {
    TopElement->Q<Label>("CurrentPageLabel")->SetText(fmt::format("{}/{}", curPage, maxPage));
}

void BookPageTextView::SetGrownupText(const std::string& text) {
    grownupTextLabel->SetText(text);
    if (!text.empty()) return;
    grownupTextLabel->SetDisplayed(false);
    TopElement->AddClass("book-page--alone"); // the child has the page to herself
}

void BookPageTextView::SetChildText(const std::string& text) {
    textbox->BuildTextboxGraphemeMarkup(text);
    if (Tooltip && !PunctuationCharacter(Tooltip->type).empty()) AddPunctuationAnchors();
}

// --- Font size ---

int BookPageTextView::GetLargestFontSize(const std::vector<std::string>& textPossibilities,
                                         int maxLinesInOnePage) const {
    const float padding = textbox->Top()->Box().height - textbox->Top()->ContentBox().height;
    return textbox->GetLargestSizeThatFits(
        textPossibilities, {std::begin(ChildFontSizes), std::end(ChildFontSizes)},
        TopElement->Q("ContentContainer")->ContentBox().height - padding, maxLinesInOnePage);
}

void BookPageTextView::SetFontSize(int childFontSize) {
    currentFontSize = childFontSize;
    textbox->SetFontSize(float(childFontSize));
    grownupTextLabel->Style().fontSize = float(GrownupFontSize);
    if (childFontSize < IdealMinFontSize)
        for (const std::string& text : GetAllLabelText())
            Log::Error("[BookPageTextView] Font size is below ideal minimum for text: {}", text);
}

// --- Bubbles ---

std::string BookPageTextView::PunctuationCharacter(TooltipType type) {
    switch (type) {
    case TooltipType::ExamplePeriod:
        return ".";
    case TooltipType::ExampleExclamation:
        return "!";
    case TooltipType::ExampleComma:
        return ",";
    case TooltipType::ExampleQuotation:
        return "\"";
    case TooltipType::ExampleQuestion:
        return "?";
    case TooltipType::ExampleApostrophe:
        return "'";
    case TooltipType::ExampleEllipsis:
        return "…";
    default:
        return "";
    }
}

void BookPageTextView::AddPunctuationAnchors() {
    labelWithMark = textbox->GetFirstLabelWithCharacter(PunctuationCharacter(Tooltip->type));
    if (!labelWithMark) return;
    if (Tooltip->type == TooltipType::ExampleQuotation) TopElement->AddClass("book-page--below-bubble");
    for (Ref<Element>* anchor : {&punctuationAnchor, &secondPunctuationAnchor}) {
        *anchor = labelWithMark->Parent()->Add<Element>();
        auto style = (*anchor)->Style();
        style.position = PositionStyle::Absolute;
        style.width = 0;
        style.height = 0;
    }
    labelWithMark->On<TextLaidOut>(*this, [this](TextLaidOut& event) {
        glyphs.clear();
        for (const TextLayout::Quad& quad : event.quads)
            glyphs.push_back(event.place + (quad[0] + quad[2]) / 2);
    });
}

// Positions in the text, not counting line breaks, which have no glyph.
static std::vector<size_t> PlacesOf(const std::string& character, const std::string& text) {
    std::vector<size_t> places;
    size_t place = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n' || IsContinuationByte(text[i])) continue;
        if (text.compare(i, character.size(), character) == 0) places.push_back(place);
        ++place;
    }
    return places;
}

bool BookPageTextView::TryPositionTooltipAnchor() {
    if (!labelWithMark) return false;
    std::vector<size_t> marks = PlacesOf(PunctuationCharacter(Tooltip->type), labelWithMark->Text());
    std::erase_if(marks, [this](size_t mark) { return mark >= glyphs.size(); });
    if (Tooltip->type != TooltipType::ExampleQuotation) {
        if (marks.empty()) return false;
        PlaceAnchor(punctuationAnchor, glyphs[marks[0]] + TooltipAnchorOffset);
        tooltipRise = RiseOverWordsBeside(glyphs[marks[0]]);
        return true;
    }
    // Uses the first two on the same line.
    for (size_t i = 0; i + 1 < marks.size(); i += 2) {
        const Vector2 opening = glyphs[marks[i]], closing = glyphs[marks[i + 1]];
        if (std::abs(opening.y - closing.y) > 1) continue;
        PlaceAnchor(punctuationAnchor, opening + TooltipAnchorOffset);
        PlaceAnchor(secondPunctuationAnchor, closing + Vector2{1, TooltipAnchorOffset.y});
        tooltipRise = opening.y - std::ranges::min(glyphs, {}, &Vector2::y).y; // clears the lines above
        return true;
    }
    return false;
}

// How far to raise the bubble next to a mark so that the whole sentence stays readable.
float BookPageTextView::RiseOverWordsBeside(Vector2 mark) const {
    const float halfLetter = float(currentFontSize) / 2;
    float rise = 0;
    for (const Vector2& glyph : glyphs)
        if (glyph.x > mark.x && glyph.y < mark.y + halfLetter) // later in the line, or above
            rise = std::max(rise, mark.y - glyph.y + halfLetter + TooltipTailHeight);
    return rise;
}

void BookPageTextView::PlaceAnchor(const Ref<Element>& anchor, Vector2 place) {
    const Rect& label = labelWithMark->Box();
    anchor->Style().left = label.x + place.x;
    anchor->Style().top = label.y + place.y;
}

TooltipData BookPageTextView::TooltipForMark() const {
    const bool isPair = Tooltip->type == TooltipType::ExampleQuotation;
    return {.TooltipText = Tooltip->text[0],
            .Target = punctuationAnchor,
            .Corner = isPair ? TooltipCorner::PunctuationBottomDouble : TooltipCorner::PunctuationBottomLeft,
            .ExactWidth = isPair ? secondPunctuationAnchor->Style().left.Get().value -
                                       punctuationAnchor->Style().left.Get().value
                                 : -1,
            .PunctuationCharacter = PunctuationCharacter(Tooltip->type),
            .PunctuationFontSize = currentFontSize,
            .Rise = tooltipRise};
}

void BookPageTextView::PageFinishedEntering() {
    if (!Tooltip || Tooltip->type == TooltipType::None) return;
    const TooltipType type = Tooltip->type;
    const std::vector<std::string>& texts = Tooltip->text;
    std::vector<TooltipData> tooltips;
    if (!PunctuationCharacter(type).empty()) {
        if (texts.empty() || !TryPositionTooltipAnchor()) return;
        tooltips.push_back(TooltipForMark());
    } else if (type == TooltipType::BookCoReadIntro) {
        if (texts.size() < 2) return;
        if (grownupTextLabel->IsDisplayed())
            tooltips.push_back({.TooltipText = texts[0],
                                .Target = TopElement->Q("TooltipAnchorGrownupText"),
                                .Corner = TooltipCorner::BottomLeft});
        tooltips.push_back({.TooltipText = texts[1],
                            .Target = TopElement->Q("TooltipAnchorChildTextbox"),
                            .Corner = TooltipCorner::TopLeft});
    } else {
        return Log::Error("Unhandled tooltip type: {}", EnumName(type));
    }
    Tooltip.reset();
    LessonEvents::ShowTooltip({.tooltips = tooltips, .showsAllAtOnce = true});
    BookEvents::TooltipShown(type);
}
