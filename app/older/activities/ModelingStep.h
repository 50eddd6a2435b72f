// ModelingStep: one thing that is said while a page shows by itself how it is done.
#pragma once

#include <functional>
#include <string>
#include <vector>

struct ModelingStep {
    std::string clip; // a resource path
    std::function<void(float seconds)> meanwhile =
        {}; // begins what moves; it is told how long the clip lasts
};
using ModelingSteps = std::vector<ModelingStep>;
