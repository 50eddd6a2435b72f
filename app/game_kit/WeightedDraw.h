// RandomIndexByWeight: picks a random index according to the weights; the last one if all weights are 0.
#pragma once

#include "engine/base/Random.h"

#include <numeric>
#include <vector>

inline size_t RandomIndexByWeight(const std::vector<int>& weights) {
    const int sum = std::accumulate(weights.begin(), weights.end(), 0);
    int drawn = Random::Range(0, sum);
    for (size_t i = 0; i < weights.size(); ++i) {
        if (drawn < weights[i]) return i;
        drawn -= weights[i];
    }
    return weights.size() - 1;
}
