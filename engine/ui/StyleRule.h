// StyleRule: a selector and what holds for the elements that it matches.
#pragma once

#include "engine/ui/Style.h"
#include "engine/ui/StyleSheet.h"

// Conditions for one element: "Button.round:active".
struct SelectorPart {
    Symbol kind = nullptr, name = nullptr;
    std::vector<Symbol> classes;
    uint8_t states = 0;
    bool isRoot = false;
    bool isParent = false; // of the part before, not just any ancestor

    // The one of its features that the fewest elements have; none if any element will do.
    Symbol Key() const { return name ? name : !classes.empty() ? classes[0] : kind; }
};

struct StyleRule {
    std::vector<SelectorPart> parts; // the element itself, then its ancestors
    std::shared_ptr<const PartialStyle> style;
    uint32_t specificity = 0;
    uint32_t rank = 0; // the stronger, the higher
};

// The rules that hold for an element. Elements for which the same ones hold share their styles.
class RuleList {
public:
    explicit RuleList(const std::vector<const StyleRule*>& rules);
    std::shared_ptr<const ElementStyle> Style(const TextLook& inherited) const;

private:
    PartialStyle all;
    mutable std::vector<std::pair<TextLook, std::shared_ptr<const ElementStyle>>> styles;
};

// The states that selectors know, in the order of their bits.
Symbol StateSymbol(size_t bit);
