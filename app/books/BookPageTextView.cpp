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
    const float maxHeight = TopElement->Q("ContentContainer")->ContentBox().height - padding;
    return textbox->GetLargestSizeThatFits(textPossibilities,
                                           {std::begin(ChildFontSizes), std::end(ChildFontSizes)}, maxHeight,
                                           maxLinesInOnePage);
}

void BookPageTextView::SetFontSize(int childFontSize) {
    currentFontSize = childFontSize;
    textbox->SetFontSize(float(childFontSize));
    grownupTextLabel->Style().fontSize = float(GrownupFontSize);
    if (childFontSize >= IdealMinFontSize) return;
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
    punctuationAnchor = AddAnchor();
    secondPunctuationAnchor = AddAnchor();
    labelWithMark->On<TextLaidOut>(*this, [this](TextLaidOut& event) {
        glyphs.clear();
        for (const TextLayout::Quad& quad : event.quads)
            glyphs.push_back(event.position + (quad[0] + quad[2]) / 2);
    });
}

Ref<Element> BookPageTextView::AddAnchor() const {
    const auto anchor = labelWithMark->Parent()->Add<Element>();
    auto style = anchor->Style();
    style.position = PositionStyle::Absolute;
    style.width = 0;
    style.height = 0;
    return anchor;
}

// Where a character's glyphs are among all those of the text. Line breaks have no glyph.
static std::vector<size_t> GlyphIndicesOf(const std::string& character, const std::string& text) {
    std::vector<size_t> indices;
    size_t glyphIndex = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n' || IsContinuationByte(text[i])) continue;
        const bool isMatch = text.compare(i, character.size(), character) == 0;
        if (isMatch) indices.push_back(glyphIndex);
        ++glyphIndex;
    }
    return indices;
}

bool BookPageTextView::TryPositionTooltipAnchor() {
    if (!labelWithMark) return false;
    std::vector<Vector2> marks;
    for (size_t index : GlyphIndicesOf(PunctuationCharacter(Tooltip->type), labelWithMark->Text()))
        if (index < glyphs.size()) marks.push_back(glyphs[index]);
    if (Tooltip->type == TooltipType::ExampleQuotation) return TryPositionAtQuotes(marks);

    if (marks.empty()) return false;
    PlaceAnchor(punctuationAnchor, marks[0] + TooltipAnchorOffset);
    tooltipRise = RiseAboveSentence(marks[0]);
    return true;
}

// Uses the first pair that's on one line.
bool BookPageTextView::TryPositionAtQuotes(const std::vector<Vector2>& marks) {
    for (size_t i = 0; i + 1 < marks.size(); i += 2) {
        const Vector2 opening = marks[i], closing = marks[i + 1];
        const bool areOnOneLine = std::abs(opening.y - closing.y) <= 1;
        if (!areOnOneLine) continue;
        PlaceAnchor(punctuationAnchor, opening + TooltipAnchorOffset);
        PlaceAnchor(secondPunctuationAnchor, closing + Vector2{1, TooltipAnchorOffset.y});
        const float topLineY = std::ranges::min(glyphs, {}, &Vector2::y).y;
        tooltipRise = opening.y - topLineY; // clears the lines above
        return true;
    }
    return false;
}

// How far to raise the bubble next to a mark so that the whole sentence stays readable. Otherwise, it would
// cover what's to the right of the mark.
float BookPageTextView::RiseAboveSentence(Vector2 mark) const {
    const float halfLetter = float(currentFontSize) / 2;
    float rise = 0;
    for (const Vector2& glyph : glyphs) {
        const bool isOnLineOrAbove = glyph.y < mark.y + halfLetter;
        const bool wouldBeCovered = isOnLineOrAbove && glyph.x > mark.x;
        if (wouldBeCovered) rise = std::max(rise, mark.y - glyph.y + halfLetter + TooltipTailHeight);
    }
    return rise;
}

void BookPageTextView::PlaceAnchor(const Ref<Element>& anchor, Vector2 position) {
    const Rect& label = labelWithMark->Box();
    anchor->Style().left = label.x + position.x;
    anchor->Style().top = label.y + position.y;
}

TooltipData BookPageTextView::TooltipForMark() const {
    TooltipData tooltip{.TooltipText = Tooltip->text[0],
                        .Target = punctuationAnchor,
                        .Corner = TooltipCorner::PunctuationBottomLeft,
                        .PunctuationCharacter = PunctuationCharacter(Tooltip->type),
                        .PunctuationFontSize = currentFontSize,
                        .Rise = tooltipRise};
    if (Tooltip->type == TooltipType::ExampleQuotation) {
        // Spans both quotation marks.
        const float left = punctuationAnchor->Style().left.Get().value;
        const float right = secondPunctuationAnchor->Style().left.Get().value;
        tooltip.Corner = TooltipCorner::PunctuationBottomDouble;
        tooltip.ExactWidth = right - left;
    }
    return tooltip;
}

// For the grown-up's text, if any, and for the child's.
std::vector<TooltipData> BookPageTextView::IntroTooltips() const {
    std::vector<TooltipData> tooltips;
    if (grownupTextLabel->IsDisplayed())
        tooltips.push_back({.TooltipText = Tooltip->text[0],
                            .Target = TopElement->Q("TooltipAnchorGrownupText"),
                            .Corner = TooltipCorner::BottomLeft});
    tooltips.push_back({.TooltipText = Tooltip->text[1],
                        .Target = TopElement->Q("TooltipAnchorChildTextbox"),
                        .Corner = TooltipCorner::TopLeft});
    return tooltips;
}

void BookPageTextView::PageFinishedEntering() {
    if (!Tooltip || Tooltip->type == TooltipType::None) return;
    const TooltipType type = Tooltip->type;
    const bool isForMark = !PunctuationCharacter(type).empty();
    std::vector<TooltipData> tooltips;
    if (isForMark) {
        if (Tooltip->text.empty() || !TryPositionTooltipAnchor()) return;
        tooltips = {TooltipForMark()};
    } else if (type == TooltipType::BookCoReadIntro) {
        if (Tooltip->text.size() < 2) return;
        tooltips = IntroTooltips();
    } else {
        Log::Error("Unhandled tooltip type: {}", EnumName(type));
        return;
    }
    Tooltip.reset();
    LessonEvents::ShowTooltip({.tooltips = tooltips, .showsAllAtOnce = true});
    BookEvents::TooltipShown(type);
}
