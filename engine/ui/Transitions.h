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

        bool HasEnded(double time) const;
    };
    std::vector<Run> runs;
    ElementStyle shown;

    // Starts and ends runs when the element's style changes.
    void UpdateRuns(const Element& element, const ElementStyle& wanted);
    // Updates `shown` to this time, ends any completed runs and returns their properties.
    std::vector<Property> Advance(const ElementStyle& wanted, double time);

private:
    void StartRuns(PropertySet properties, const std::shared_ptr<const ElementStyle>& from,
                   const ElementStyle& wanted);
};
