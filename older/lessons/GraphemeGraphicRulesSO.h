// GraphemeGraphicRulesSO: the marks for letters in older books.
#pragma once

#include "engine/assets/DataAsset.h"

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
    std::string accentGraphic; // the object template for the mark
    PositioningRule accentPositiong;
    bool hasSoundPill = false;
    Color soundPillColor;
    FIELDS(type, accentGraphic, accentPositiong, hasSoundPill, soundPillColor)
};

class GraphemeGraphicRulesSO : public DataAsset {
public:
    const GraphemeGraphicRule* GetRule(GraphemeType type) const; // null if there's no rule for this type

    void Fields(Archive& archive) override;

private:
    std::vector<GraphemeGraphicRule> rules;
};
