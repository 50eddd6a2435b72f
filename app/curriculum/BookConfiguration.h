// Small assets that configure the books: what opens when, how letters are decorated, and the pages'
// templates.
#pragma once

#include "engine/assets/DataAsset.h"

struct BookUnlockPair {
    int LessonNumber = 0;
    int BookNumber = 0;
    FIELDS(LessonNumber, BookNumber)
};

class BookUnlocksSO : public DataAsset {
public:
    const std::vector<BookUnlockPair>& BookUnlockPairs() const { return unlockPairs; }
    // -1, and an entry in the log, for a book without a lesson.
    int GetLessonNumberForUnlock(int bookNumber) const;
    // A book without a lesson is open.
    bool IsBookLocked(int bookNumber, int currLesson) const;

    void Fields(Archive& archive) override;

private:
    std::vector<BookUnlockPair> unlockPairs;
    bool unlockAllBooks = false;
};

ENUM(GraphemeType, NORMAL, LONG_VOWEL, LONG_VOWEL_DOUBLE, DIGRAPH, DOUBLE, SOFT_C, SILENT_E, SIGHT_WORD)
ENUM(GraphemePivotPoint, CENTER, CENTER_TOP, CENTER_BOTTOM)

struct PositioningRule {
    GraphemePivotPoint pivotPoint = GraphemePivotPoint::CENTER;
    Vector3 Offset;
    GraphemeType type = GraphemeType::NORMAL;
    FIELDS(pivotPoint, Offset, type)
};

struct GraphemeGraphicRule {
    GraphemeType type = GraphemeType::NORMAL;
    std::string accentGraphic; // the object template of its mark
    PositioningRule accentPositiong;
    bool hasSoundPill = false;
    Color soundPillColor;
    FIELDS(type, accentGraphic, accentPositiong, hasSoundPill, soundPillColor)
};

class GraphemeGraphicRulesSO : public DataAsset {
public:
    const GraphemeGraphicRule* GetRule(GraphemeType type) const; // none for a type without a rule

    void Fields(Archive& archive) override;

private:
    std::vector<GraphemeGraphicRule> rules;
};

ENUM(PageType, Cover, ScratchOff, Text, Blank)

class PageTemplateMapSO : public DataAsset {
public:
    // The path of its object template, or "".
    std::string GetTemplate(PageType type) const;

    void Fields(Archive& archive) override;

private:
    std::map<PageType, std::string> templates;
};
