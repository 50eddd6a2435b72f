// TooltipTextSO: what the small bubbles of lessons and books say.
#pragma once

#include "app/media/TooltipType.h"
#include "engine/assets/DataAsset.h"

struct TooltipTextPair {
    TooltipType type = TooltipType::None;
    std::vector<std::string> text; // one for each thing that is pointed at

    void Fields(Archive& archive);
};

struct TooltipTextSO : DataAsset {
    std::vector<TooltipTextPair> tooltipPairs;

    void Fields(Archive& archive) override { archive(Content, tooltipPairs); }
};
