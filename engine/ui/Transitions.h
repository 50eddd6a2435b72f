// Transitions: the properties of an element that are changing to the values of its new style.
#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Style.h"

struct Element::Transitions {
    struct Run {
        Property property;
        std::shared_ptr<const ElementStyle> from;
        double begin, duration; // in seconds
        Ease ease;
    };
    std::vector<Run> runs;
    ElementStyle shown;

    // Starts and ends runs when the element's style changes.
    void Follow(const Element& element, const ElementStyle& wanted);
    // Updates `shown` to this time, ends any completed runs and returns their properties.
    std::vector<Property> Show(const ElementStyle& wanted, double time);
};
