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
    int GetLargestFontSize(const std::vector<std::string>& textPossibilities, int maxLinesInOnePage) const;
    void SetFontSize(int childFontSize);

    // The punctuation mark that a tooltip explains; empty for other tooltips.
    static std::string PunctuationCharacter(TooltipType type);

protected:
    void SetVisualElements() override;

private:
    void AddPunctuationAnchors();
    Ref<Element> AddAnchor() const;
    bool TryPositionTooltipAnchor(); // false if the mark isn't visible
    bool TryPositionAtQuotes(const std::vector<Vector2>& marks);
    float RiseAboveSentence(Vector2 mark) const;
    void PlaceAnchor(const Ref<Element>& anchor, Vector2 position);
    TooltipData TooltipForMark() const;
    std::vector<TooltipData> IntroTooltips() const;

    Held<Textbox> textbox;
    Ref<Label> grownupTextLabel, labelWithMark;
    Ref<Element> punctuationAnchor, secondPunctuationAnchor;
    std::vector<Vector2> glyphs; // the middle of each glyph in labelWithMark
    int currentFontSize = 24;
    float tooltipRise = 0;
};
