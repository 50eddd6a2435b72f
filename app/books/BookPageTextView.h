// BookPageTextView: the left page of a spread, with the grown-up's text above the child's.
#pragma once

#include "app/books/BookPageBase.h"
#include "app/media/Textbox.h"
#include "app/media/TooltipData.h"

class Label;
struct TextLaidOut;

class BookPageTextView : public BookPageBase {
public:
    using BookPageBase::BookPageBase;

    void SetPageNumber(int curPage, int maxPage);
    void SetGrownupText(const std::string& text);
    // Call this after SetTooltip, since the tooltip may point at a punctuation mark in the text.
    void SetChildText(const std::string& text);
    void PageFinishedEntering() override;

    // --- One font size for the whole book. Pages report to BookEvents when their space has changed ---

    std::vector<std::string> GetAllLabelText() const { return textbox->GetAllLabelTexts(); }
    // The largest size at which each of these texts would fit on this page.
    int GetLargestFontSize(const std::vector<std::string>& textPossibilities, int maxLinesInOnePage) const;
    void SetFontSize(int childFontSize);

    // The punctuation mark that a tooltip explains; empty for other tooltips.
    static std::string PunctuationCharacter(TooltipType type);

protected:
    void SetVisualElements() override;

private:
    void AddPunctuationAnchors();
    Ref<Element> AddAnchor() const;
    // These two return false if the mark isn't visible. They also set tooltipRise.
    bool TryPositionTooltipAnchor();
    bool TryPositionAtQuotes(const std::vector<Vector2>& quoteCenters);
    float RiseAboveText(Vector2 mark) const;
    void PlaceAnchor(const Ref<Element>& anchor, Vector2 position);
    TooltipData PunctuationTooltip() const;
    std::vector<TooltipData> IntroTooltips() const;
    std::vector<TooltipData> BuildTooltips();

    Held<Textbox> textbox;
    Ref<Label> grownupTextLabel, labelWithMark;
    Ref<Element> punctuationAnchor, closingQuoteAnchor; // mark the places that a bubble points to
    std::vector<Vector2> glyphCenters;                  // in labelWithMark
    int currentFontSize = 24;
    float tooltipRise = 0; // how far to raise the bubble so that it doesn't cover any text
};
