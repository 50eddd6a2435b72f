// Transitions: the properties of an element that are moving to the values of its new style.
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

    // Starts and ends runs for a change of the element's style.
    void Follow(const Element& element, const ElementStyle& wanted);
    // Sets what is shown at a time, ends the runs that have arrived, and names their properties.
    std::vector<Property> Show(const ElementStyle& wanted, double time);
};
