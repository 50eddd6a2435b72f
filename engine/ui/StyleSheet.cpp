#include "engine/ui/StyleSheet.h"

#include "engine/ui/Element.h"
#include "engine/ui/Properties.h"
#include "engine/ui/SheetReader.h"

#include <algorithm>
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
    struct Reach {
        const StyleRule* rule;
        const SelectorPart* part;
    };

    std::vector<StyleRule> rules;
    std::unordered_map<Symbol, std::vector<const StyleRule*>> byKey; // by their first part's Key()
    std::unordered_set<Symbol> own; // everything that rules require of the element itself
    std::unordered_map<Symbol, std::vector<Reach>> ofAncestors; // everything they require of ancestors
    std::unordered_map<std::vector<const StyleRule*>, RuleList, Hash> lists;
};

static void EachFeature(const SelectorPart& part, auto visit) {
    if (part.kind) visit(part.kind);
    if (part.name) visit(part.name);
    for (Symbol name : part.classes) visit(name);
    for (size_t bit = 0; part.states >> bit; ++bit)
        if (part.states >> bit & 1) visit(StateSymbol(bit));
}

StyleSheet::StyleSheet(std::string_view text, const std::string& file) : index(std::make_unique<Index>()) {
    SheetReader reader;
    reader.Read(text, file);
    index->rules = reader.Rules();
    // The more specific selector is stronger; among equals, the last one wins.
    std::sort(index->rules.begin(), index->rules.end(), [](const StyleRule& a, const StyleRule& b) {
        return std::pair(a.specificity, a.rank) < std::pair(b.specificity, b.rank);
    });
    for (StyleRule& rule : index->rules) {
        rule.rank = uint32_t(&rule - index->rules.data());
        index->byKey[rule.parts[0].Key()].push_back(&rule);
        EachFeature(rule.parts[0], [&](Symbol feature) { index->own.insert(feature); });
        for (size_t i = 1; i < rule.parts.size(); ++i)
            EachFeature(rule.parts[i], [&](Symbol feature) {
                index->ofAncestors[feature].push_back({&rule, &rule.parts[i]});
            });
    }
}

StyleSheet::~StyleSheet() = default;

bool StyleSheet::Fits(const Element& element, const SelectorPart& part) {
    if (part.isRoot && element.parent) return false;
    if ((element.states & part.states) != part.states) return false;
    if (part.name && part.name != element.ownName) return false;
    for (Symbol name : part.classes)
        if (std::find(element.classes.begin(), element.classes.end(), name) == element.classes.end())
            return false;
    return !part.kind || part.kind == element.Kind();
}

// Whether the element's ancestors match the parts of the rule from this one on.
static bool AncestorsFit(const StyleRule& rule, size_t part, const Element* parent, auto parentOf,
                         auto fits) {
    if (part == rule.parts.size()) return true;
    for (; parent; parent = parentOf(parent)) {
        if (fits(*parent, rule.parts[part]) && AncestorsFit(rule, part + 1, parentOf(parent), parentOf, fits))
            return true;
        if (rule.parts[part].isParent) return false;
    }
    return false;
}

const RuleList& StyleSheet::Match(const Element& element) const {
    static std::vector<const StyleRule*> matching;
    matching.clear();
    auto consider = [&](Symbol key) {
        auto found = index->byKey.find(key);
        if (found == index->byKey.end()) return;
        for (const StyleRule* rule : found->second)
            if (Fits(element, rule->parts[0]) &&
                AncestorsFit(*rule, 1, element.parent, [](const Element* e) { return e->parent; }, &Fits))
                matching.push_back(rule);
    };
    consider(nullptr);
    consider(element.Kind());
    if (!element.ownName->empty()) consider(element.ownName);
    for (Symbol name : element.classes) consider(name);
    std::sort(matching.begin(), matching.end(), [](auto* a, auto* b) { return a->rank < b->rank; });
    auto found = index->lists.find(matching);
    return found != index->lists.end() ? found->second
                                       : index->lists.emplace(matching, matching).first->second;
}

void StyleSheet::FeatureChanged(Element& element, Symbol feature) const {
    if (index->own.contains(feature)) element.Require(Element::Rules);
    auto reaches = index->ofAncestors.find(feature);
    if (reaches == index->ofAncestors.end()) return;
    static std::vector<Symbol> keys; // keys of elements below that may look different now
    keys.clear();
    for (auto& [rule, part] : reaches->second) {
        SelectorPart others = *part; // the element's other requirements
        std::erase(others.classes, feature);
        others.states = 0;
        if (others.name == feature) others.name = nullptr;
        Symbol key = rule->parts[0].Key();
        if (Fits(element, others) && std::find(keys.begin(), keys.end(), key) == keys.end())
            keys.push_back(key);
    }
    if (keys.empty()) return;
    element.EachBelow([&](Element& below) {
        for (Symbol key : keys)
            if (!key || key == below.ownName || key == below.Kind() ||
                std::find(below.classes.begin(), below.classes.end(), key) != below.classes.end())
                return below.Require(Element::Rules);
    });
}

// Children inherit every property whose value is stored in a style's `text`.
#define IF_INHERITED(name, place) .set(size_t(Property::name), std::string_view(#place).starts_with("text."))
static const PropertySet Inherited = PropertySet() STYLE_PROPERTIES(IF_INHERITED);
#undef IF_INHERITED

RuleList::RuleList(const std::vector<const StyleRule*>& rules) {
    for (const StyleRule* rule : rules) {
        rule->style->ApplyTo(all.values);
        all.set |= rule->style->set;
    }
}

std::shared_ptr<const ElementStyle> RuleList::Style(const TextLook& inherited) const {
    for (auto& [text, style] : styles)
        if (text == inherited) return style;
    auto style = std::make_shared<ElementStyle>(all.values);
    style->text = inherited;
    Each(all.set & Inherited, [&](Property own) { KindOf(own).copy(*style, all.values); });
    if (styles.size() == 8) styles.erase(styles.begin()); // a color transition creates many
    styles.emplace_back(inherited, style);
    return style;
}

std::shared_ptr<StyleSheet> AssetKind<StyleSheet>::Load(const ResourceFile& file) {
    return std::make_shared<StyleSheet>(file.Text(), file.path);
}
