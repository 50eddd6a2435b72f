// StyleSheet: the part of CSS that the engine knows. Whatever is wrong in a sheet is reported once with file
// and line, and the rest holds.
//
// Selectors combine types, .classes, #names, the states :hover, :active, :focus, :checked and :disabled, and
// :root, below one another (blank) or as children (>). Variables stand in a :root rule of any sheet.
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

    const RuleList& Match(const Element& element) const; // the rules that hold for it

    // The element has gained or lost a class, a name or a state: marks whoever may look different now.
    void FeatureChanged(Element& element, Symbol feature) const;

private:
    static bool Fits(const Element& element, const SelectorPart& part);

    struct Index;
    std::unique_ptr<Index> index;
};

template <> struct AssetKind<StyleSheet> {
    static constexpr const char* Endings = ".css";
    static std::shared_ptr<StyleSheet> Load(const ResourceFile& file);
};
