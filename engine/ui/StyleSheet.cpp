#include "engine/ui/StyleSheet.h"

#include "engine/ui/Element.h"
#include "engine/ui/Properties.h"
#include "engine/ui/SheetReader.h"

#include <algorithm>
#include <ranges>
#include <unordered_set>

Symbol StateSymbol(size_t bit) {
    static const Symbol symbols[] = {Intern(":hover"),   Intern(":active"),   Intern(":focus"),
                                     Intern(":checked"), Intern(":disabled"), nullptr};
    return symbols[bit];
}

struct StyleSheet::Index {
    struct Hash {
        size_t operator()(const std::vector<const StyleRule*>& list) const {
            size_t hash = list.size();
            for (auto* rule : list) hash = hash * 0x9E3779B97F4A7C15 + rule->rank;
            return hash;
        }
    };
    // A part of a rule that applies to the element's ancestors.
    struct AncestorPart {
        const StyleRule* rule;
        const SelectorPart* part;
    };

    void Register(const StyleRule& rule);

    std::vector<StyleRule> rules;
    // Each rule is listed once, under its first part's Key(): a name, a class, a type or null.
    std::unordered_map<Symbol, std::vector<const StyleRule*>> rulesByKey;
    // Everything that rules require of the element itself, and of its ancestors.
    std::unordered_set<Symbol> elementFeatures;
    std::unordered_map<Symbol, std::vector<AncestorPart>> ancestorFeatures;
    std::unordered_map<std::vector<const StyleRule*>, RuleList, Hash> ruleLists;
};

static void EachFeature(const SelectorPart& part, auto visit) {
    if (part.kind) visit(part.kind);
    if (part.name) visit(part.name);
    for (Symbol name : part.classes) visit(name);
    for (size_t bit = 0; StateSymbol(bit); ++bit)
        if (part.states & (1 << bit)) visit(StateSymbol(bit));
}

void StyleSheet::Index::Register(const StyleRule& rule) {
    const SelectorPart& styledPart = rule.parts[0]; // describes the element that gets the style
    rulesByKey[styledPart.Key()].push_back(&rule);
    EachFeature(styledPart, [&](Symbol feature) { elementFeatures.insert(feature); });
    for (const SelectorPart& part : rule.parts | std::views::drop(1))
        EachFeature(part, [&](Symbol feature) { ancestorFeatures[feature].push_back({&rule, &part}); });
}

StyleSheet::StyleSheet(std::string_view text, const std::string& file) : index(std::make_unique<Index>()) {
    SheetReader reader;
    reader.Read(text, file);
    index->rules = reader.TakeRules();
    // The more specific selector is stronger; among equals, the last one wins.
    std::sort(index->rules.begin(), index->rules.end(), [](const StyleRule& a, const StyleRule& b) {
        return std::pair(a.specificity, a.order) < std::pair(b.specificity, b.order);
    });
    for (size_t i = 0; i < index->rules.size(); ++i) {
        index->rules[i].rank = uint32_t(i);
        index->Register(index->rules[i]);
    }
}

StyleSheet::~StyleSheet() = default;

static bool Includes(const std::vector<Symbol>& symbols, Symbol symbol) {
    return std::find(symbols.begin(), symbols.end(), symbol) != symbols.end();
}

bool StyleSheet::Fits(const Element& element, const SelectorPart& part) {
    if (part.isRoot && element.parent) return false;
    if ((element.states & part.states) != part.states) return false;
    if (part.name && part.name != element.ownName) return false;
    for (Symbol name : part.classes)
        if (!Includes(element.classes, name)) return false;
    return !part.kind || part.kind == element.Kind();
}

// Whether parts with this Key() could fit the element.
bool StyleSheet::KeyFits(const Element& element, Symbol key) {
    return !key || key == element.ownName || key == element.Kind() || Includes(element.classes, key);
}

// Whether the parent and its ancestors match the rule's parts from this one on.
bool StyleSheet::AncestorsFit(const Element* parent, const StyleRule& rule, size_t firstPart) {
    if (firstPart == rule.parts.size()) return true;
    const SelectorPart& part = rule.parts[firstPart];
    for (const Element* ancestor = parent; ancestor; ancestor = ancestor->parent) {
        if (Fits(*ancestor, part) && AncestorsFit(ancestor->parent, rule, firstPart + 1)) return true;
        if (part.mustBeParent) return false;
    }
    return false;
}

const RuleList& StyleSheet::Match(const Element& element) const {
    static std::vector<const StyleRule*> matching; // static only to reuse its memory
    matching.clear();
    auto addRules = [&](Symbol key) {
        auto found = index->rulesByKey.find(key);
        if (found == index->rulesByKey.end()) return;
        for (const StyleRule* rule : found->second)
            if (Fits(element, rule->parts[0]) && AncestorsFit(element.parent, *rule, 1))
                matching.push_back(rule);
    };
    addRules(nullptr); // the ones that any kind of element could match
    addRules(element.Kind());
    if (!element.ownName->empty()) addRules(element.ownName);
    for (Symbol name : element.classes) addRules(name);
    // The strongest rule comes last, since its values replace the others. If the element's name is also one
    // of its classes, some rules are there twice, which changes nothing.
    std::sort(matching.begin(), matching.end(), [](auto* a, auto* b) { return a->rank < b->rank; });
    // Elements with the same rules share a RuleList, which is only made for the first of them. `matching` is
    // both the key and what the RuleList is made from.
    return index->ruleLists.try_emplace(matching, matching).first->second;
}

void StyleSheet::FeatureChanged(Element& element, Symbol feature) const {
    // Rules for the element itself may require the feature, such as .a for the class "a".
    if (index->elementFeatures.contains(feature)) element.Invalidate(Element::Rules);
    // Rules for the elements in it may do so, too, such as .a .b, whose key is "b".
    const std::vector<Symbol> keys = KeysAffectedBelow(element, feature);
    if (keys.empty()) return;
    element.EachInTree([&](Element& descendant) {
        const auto fits = [&](Symbol key) { return KeyFits(descendant, key); };
        if (std::ranges::any_of(keys, fits)) descendant.Invalidate(Element::Rules);
    });
}

// If the element gains or loses the feature, some rules may start or stop applying to elements inside it.
// Returns the keys of these rules.
std::vector<Symbol> StyleSheet::KeysAffectedBelow(const Element& element, Symbol feature) const {
    auto found = index->ancestorFeatures.find(feature);
    if (found == index->ancestorFeatures.end()) return {};
    std::vector<Symbol> keys;
    for (auto& [rule, part] : found->second) {
        // If the element doesn't meet the part's other requirements, the feature makes no difference.
        SelectorPart otherRequirements = *part;
        std::erase(otherRequirements.classes, feature);
        if (otherRequirements.name == feature) otherRequirements.name = nullptr;
        // All states are ignored, not just the feature. At worst, more elements than necessary are updated.
        otherRequirements.states = 0;
        const Symbol key = rule->parts[0].Key();
        if (Fits(element, otherRequirements) && !Includes(keys, key)) keys.push_back(key);
    }
    return keys;
}

// Children inherit every property whose value is stored in a style's `text`.
#define IF_INHERITED(name, member)                                                                           \
    .set(size_t(Property::name), std::string_view(#member).starts_with("text."))
static const PropertySet InheritedProperties = PropertySet() STYLE_PROPERTIES(IF_INHERITED);
#undef IF_INHERITED

RuleList::RuleList(const std::vector<const StyleRule*>& rules) {
    for (const StyleRule* rule : rules) {
        rule->style->ApplyTo(combined.values);
        combined.properties |= rule->style->properties;
    }
}

std::shared_ptr<const ElementStyle> RuleList::Style(const TextLook& inherited) const {
    for (auto& [text, style] : cache)
        if (text == inherited) return style;
    auto style = std::make_shared<ElementStyle>(combined.values);
    style->text = inherited;
    // Text properties that the rules set take precedence over inherited ones, so they're copied again.
    const PropertySet setByRules = combined.properties & InheritedProperties;
    Each(setByRules, [&](Property property) { KindOf(property).copy(*style, combined.values); });

    constexpr size_t maxCached = 8; // while a parent's text color is in transition, each frame adds a style
    if (cache.size() == maxCached) cache.erase(cache.begin());
    cache.emplace_back(inherited, style);
    return style;
}

std::shared_ptr<StyleSheet> AssetKind<StyleSheet>::Load(const ResourceFile& file) {
    return std::make_shared<StyleSheet>(file.Text(), file.path);
}
