// LoadingScreenTipQuotes: what others have said of reading, to read while the app loads.
#pragma once

#include "engine/assets/DataAsset.h"

struct LoadingScreenTipQuotes : DataAsset {
    std::vector<std::string> quotes;

    FIELDS(quotes)
};
