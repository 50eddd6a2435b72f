// ModelingStep: one thing that a page says during its demonstration.
#pragma once

#include <functional>
#include <string>
#include <vector>

struct ModelingStep {
    std::string clip; // a resource path
    // Starts the movements that go with the clip, given its length.
    std::function<void(float seconds)> meanwhile = {};
};
using ModelingSteps = std::vector<ModelingStep>;
