#include "older/lessons/GraphemeGraphicRulesSO.h"

#include <algorithm>

DATA_ASSET(GraphemeGraphicRulesSO)

const GraphemeGraphicRule* GraphemeGraphicRulesSO::GetRule(GraphemeType type) const {
    auto rule = std::ranges::find(rules, type, &GraphemeGraphicRule::type);
    return rule == rules.end() ? nullptr : &*rule;
}

void GraphemeGraphicRulesSO::Fields(Archive& archive) { archive(Content, rules); }
