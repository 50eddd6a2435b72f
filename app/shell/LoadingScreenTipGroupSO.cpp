#include "app/shell/LoadingScreenTipGroupSO.h"

#include "engine/base/Random.h"

DATA_ASSET(LoadingScreenTipGroupSO)

const std::string& LoadingScreenTipGroupSO::GetRandomTip() const {
    return tips.at(size_t(Random::Range(0, int(tips.size()))));
}
