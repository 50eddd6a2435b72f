// StyleRule: a selector, and the style for the elements it matches.
#pragma once

#include "engine/ui/Style.h"
#include "engine/ui/StyleSheet.h"

// Conditions for one element: "Button.round:active".
struct SelectorPart {
    Symbol kind = nullptr, name = nullptr;
    std::vector<Symbol> classes;
    uint8_t states = 0;
    bool isRoot = false;
    bool mustBeParent = false; // of the element that the previous part matches, not just any ancestor
    uint32_t specificity = 0;

    // Its most specific feature. Null if any kind of element could match.
    Symbol Key() const {
        if (name) return name;
        return classes.empty() ? kind : classes[0];
    }
};

struct StyleRule {
    std::vector<SelectorPart> parts; // the element itself, then its ancestors
    std::shared_ptr<const PartialStyle> style;
    uint32_t specificity = 0;
    uint32_t order = 0; // its position in the sheets
    uint32_t rank = 0;  // stronger rules have a higher one; set once all rules are known
};

// The rules that apply to an element. Elements with the same rules share their styles.
class RuleList {
public:
    explicit RuleList(const std::vector<const StyleRule*>& rules);
    std::shared_ptr<const ElementStyle> Style(const TextLook& inherited) const;

private:
    PartialStyle combined;
    // Recent results of Style(), with what each of them inherited.
    mutable std::vector<std::pair<TextLook, std::shared_ptr<const ElementStyle>>> cache;
};

// The selector for a state's bit, such as ":hover".
Symbol StateSymbol(size_t bit);
