// StyleSheet: the part of CSS that the engine supports. Errors in a sheet are reported once, with file and
// line, and the rest still applies.
//
// Selectors can use types, .classes, #names, :root and the states :hover, :active, :focus, :checked and
// :disabled, combined with a space for descendants or > for children. Variables are set in :root rules.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/ui/Symbol.h"

#include <unordered_map>

class Element;
class RuleList;
struct SelectorPart;
struct StyleRule;

class StyleSheet {
public:
    StyleSheet(std::string_view text, const std::string& file);
    ~StyleSheet();

    const RuleList& Match(const Element& element) const; // the rules that apply to it

    // Call when the element gains or loses a class, name or state. Marks elements that may look different.
    void FeatureChanged(Element& element, Symbol feature) const;

private:
    std::vector<Symbol> KeysAffectedBelow(const Element& element, Symbol feature) const;
    static bool Fits(const Element& element, const SelectorPart& part);
    static bool KeyFits(const Element& element, Symbol key);
    static bool AncestorsFit(const Element* parent, const StyleRule& rule, size_t firstPart);

    struct Index;
    std::unique_ptr<Index> index;
};

template <> struct AssetKind<StyleSheet> {
    static constexpr const char* Endings = ".css";
    static std::shared_ptr<StyleSheet> Load(const ResourceFile& file);
};
