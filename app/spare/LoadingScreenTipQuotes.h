// LoadingScreenTipQuotes: quotes about reading, shown while the app loads.
#pragma once

#include "engine/assets/DataAsset.h"

struct LoadingScreenTipQuotes : DataAsset {
    std::vector<std::string> quotes;

    FIELDS(quotes)
};
