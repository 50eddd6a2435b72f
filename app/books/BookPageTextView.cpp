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
    closingQuoteAnchor = AddAnchor(); // only used if the bubble explains quotation marks
    // TryPositionTooltipAnchor needs to know where the text's glyphs are.
    labelWithMark->On<TextLaidOut>(*this, [this](TextLaidOut& event) {
        glyphCenters.clear();
        for (const auto& [topLeft, topRight, bottomRight, bottomLeft] : event.quads)
            glyphCenters.push_back(event.position + (topLeft + bottomRight) / 2);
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
    std::vector<Vector2> markCenters; // stays empty if the text hasn't been laid out yet
    for (size_t index : GlyphIndicesOf(PunctuationCharacter(Tooltip->type), labelWithMark->Text()))
        if (index < glyphCenters.size()) markCenters.push_back(glyphCenters[index]);
    // Quotation marks are explained in pairs, any other mark by itself.
    if (Tooltip->type == TooltipType::ExampleQuotation) return TryPositionAtQuotes(markCenters);
    if (markCenters.empty()) return false;
    PlaceAnchor(punctuationAnchor, markCenters[0] + TooltipAnchorOffset);
    tooltipRise = RiseAboveText(markCenters[0]);
    return true;
}

// The quotation marks take turns at opening and closing. The bubble explains the first pair on one line.
bool BookPageTextView::TryPositionAtQuotes(const std::vector<Vector2>& quoteCenters) {
    static constexpr float MaxOffsetOnLine = 1; // in points
    for (size_t i = 0; i + 1 < quoteCenters.size(); i += 2) {
        const Vector2 opening = quoteCenters[i], closing = quoteCenters[i + 1];
        const bool areOnOneLine = std::abs(opening.y - closing.y) <= MaxOffsetOnLine;
        if (!areOnOneLine) continue;
        const Vector2 mirroredOffset{-TooltipAnchorOffset.x, TooltipAnchorOffset.y};
        PlaceAnchor(punctuationAnchor, opening + TooltipAnchorOffset);
        PlaceAnchor(closingQuoteAnchor, closing + mirroredOffset);
        // The bubble is as wide as the quoted words. It goes above the text's first line, since it would
        // cover the words on any line in between.
        const float topLineY = std::ranges::min(glyphCenters, {}, &Vector2::y).y;
        tooltipRise = opening.y - topLineY;
        return true;
    }
    return false;
}

// The bubble next to a mark would cover the text to the right, on the mark's line and the lines above it.
// Returns how far to raise the bubble so that this text stays readable.
float BookPageTextView::RiseAboveText(Vector2 mark) const {
    const float halfLetter = float(currentFontSize) / 2;
    float rise = 0;
    for (const Vector2& glyph : glyphCenters) {
        const bool isOnLineOrAbove = glyph.y < mark.y + halfLetter;
        const bool wouldBeCovered = isOnLineOrAbove && glyph.x > mark.x;
        if (!wouldBeCovered) continue;
        const float letterTopAboveMark = mark.y - glyph.y + halfLetter; // y points down
        rise = std::max(rise, letterTopAboveMark + TooltipTailHeight);
    }
    return rise;
}

void BookPageTextView::PlaceAnchor(const Ref<Element>& anchor, Vector2 position) {
    const Rect& label = labelWithMark->Box();
    anchor->Style().left = label.x + position.x;
    anchor->Style().top = label.y + position.y;
}

TooltipData BookPageTextView::PunctuationTooltip() const {
    TooltipData bubble{.TooltipText = Tooltip->text[0],
                       .Target = punctuationAnchor,
                       .Corner = TooltipCorner::PunctuationBottomLeft,
                       .PunctuationCharacter = PunctuationCharacter(Tooltip->type),
                       .PunctuationFontSize = currentFontSize,
                       .Rise = tooltipRise};
    if (Tooltip->type == TooltipType::ExampleQuotation) {
        // The bubble spans both quotation marks.
        const float left = punctuationAnchor->Style().left.Get().value;
        const float right = closingQuoteAnchor->Style().left.Get().value;
        bubble.Corner = TooltipCorner::PunctuationBottomDouble;
        bubble.ExactWidth = right - left;
    }
    return bubble;
}

// One bubble for the grown-up's text, if there is any, and one for the child's.
std::vector<TooltipData> BookPageTextView::IntroTooltips() const {
    std::vector<TooltipData> bubbles;
    if (grownupTextLabel->IsDisplayed())
        bubbles.push_back({.TooltipText = Tooltip->text[0],
                           .Target = TopElement->Q("TooltipAnchorGrownupText"),
                           .Corner = TooltipCorner::BottomLeft});
    bubbles.push_back({.TooltipText = Tooltip->text[1],
                       .Target = TopElement->Q("TooltipAnchorChildTextbox"),
                       .Corner = TooltipCorner::TopLeft});
    return bubbles;
}

// Returns no bubbles if there are too few texts, or if the mark to explain isn't visible.
std::vector<TooltipData> BookPageTextView::BuildTooltips() {
    const size_t textCount = Tooltip->text.size();
    if (Tooltip->type == TooltipType::BookCoReadIntro) {
        if (textCount >= 2) return IntroTooltips();
    } else if (!PunctuationCharacter(Tooltip->type).empty()) {
        if (textCount >= 1 && TryPositionTooltipAnchor()) return {PunctuationTooltip()};
    } else {
        Log::Error("Unhandled tooltip type: {}", EnumName(Tooltip->type));
    }
    return {};
}

void BookPageTextView::PageFinishedEntering() {
    if (!Tooltip || Tooltip->type == TooltipType::None) return;
    const TooltipType type = Tooltip->type;
    const std::vector<TooltipData> tooltips = BuildTooltips();
    if (tooltips.empty()) return; // tries again the next time the child comes to this page
    Tooltip.reset();
    LessonEvents::ShowTooltip({.tooltips = tooltips, .showsAllAtOnce = true});
    BookEvents::TooltipShown(type);
}
