// LoadingScreenTipGroupSO: a category of tips to read while the app loads.
#pragma once

#include "app/shell/LoadingScreenVariant.h"
#include "engine/assets/DataAsset.h"

class LoadingScreenTipGroupSO : public DataAsset {
public:
    LoadingScreenLabelCategory category = LoadingScreenLabelCategory::TryDoing;
    std::vector<std::string> tips; // may mention the child: see ChildDataHelpers

    const std::string& GetRandomTip() const;

    FIELDS(category, tips)
};
