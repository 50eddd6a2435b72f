#include "app/shell/LoadingScreenTipGroupSO.h"

#include "app/base/HelpersAndExtensions.h"
#include "engine/base/Random.h"

DATA_ASSET(LoadingScreenTipGroupSO)

const std::string& LoadingScreenTipGroupSO::GetRandomTip() const {
    return CollectionExtensions::GetRandomEntry(tips);
}
