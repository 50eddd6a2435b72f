// TooltipTextSO: texts for the small bubbles in lessons and books.
#pragma once

#include "app/media/TooltipType.h"
#include "engine/assets/DataAsset.h"

struct TooltipTextPair {
    TooltipType type = TooltipType::None;
    std::vector<std::string> text; // one for each thing to point at

    void Fields(Archive& archive);
};

struct TooltipTextSO : DataAsset {
    std::vector<TooltipTextPair> tooltipPairs;

    void Fields(Archive& archive) override { archive(Content, tooltipPairs); }
};
