// BookPageTextView: the left page of a spread: what the grown-up reads, and below it what the child reads.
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
    // Comes after the tooltip, which may point at one of its marks.
    void SetChildText(const std::string& text);
    void PageFinishedEntering() override;

    // --- One size for the whole book. Each page tells BookEvents when its room has changed ---

    std::vector<std::string> GetAllLabelText() const { return textbox->GetAllLabelTexts(); }
    int GetLargestFontSize(const std::vector<std::string>& textPossibilities, int maxLinesInOnePage) const;
    void SetFontSize(int childFontSize);

    // The mark that an example shows; empty for all other kinds.
    static std::string PunctuationCharacter(TooltipType type);

protected:
    void SetVisualElements() override;

private:
    void AddPunctuationAnchors();
    bool TryPositionTooltipAnchor(); // false if the mark is nowhere to be seen
    TooltipData TooltipForMark() const;
    float RiseOverWordsBeside(Vector2 mark) const;
    void PlaceAnchor(const Ref<Element>& anchor, Vector2 place);

    Held<Textbox> textbox;
    Ref<Label> grownupTextLabel, labelWithMark;
    Ref<Element> punctuationAnchor, secondPunctuationAnchor;
    std::vector<Vector2> glyphs; // the middle of each, in the label with the mark
    int currentFontSize = 24;
    float tooltipRise = 0;
};
