// ModelingStep: one thing that is said while a page shows by itself how it is done.
#pragma once

#include <functional>
#include <string>
#include <vector>

struct ModelingStep {
    std::string clip; // a resource path
    // Begins what moves. It is told how long the clip lasts.
    std::function<void(float seconds)> meanwhile = {};
};
using ModelingSteps = std::vector<ModelingStep>;
