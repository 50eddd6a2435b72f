// LoadingScreenTipGroupSO: tips of one kind, to read while the app loads.
#pragma once

#include "app/shell/LoadingScreenVariant.h"
#include "engine/assets/DataAsset.h"

class LoadingScreenTipGroupSO : public DataAsset {
public:
    LoadingScreenLabelCategory category = LoadingScreenLabelCategory::TryDoing;
    std::vector<std::string> tips; // may speak of the child: see ChildDataHelpers

    const std::string& GetRandomTip() const;

    FIELDS(category, tips)
};
