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
    std::vector<Run> runs; // the properties that are still changing
    ElementStyle shown;    // the element's style at this moment

    // Starts and ends runs when the element's style changes.
    void UpdateRuns(const Element& element, const ElementStyle& wanted);
    // Updates `shown` to this time. Removes the runs that have ended, and returns their properties.
    std::vector<Property> Advance(const ElementStyle& wanted, double time);

private:
    PropertySet PropertiesToStart(const ElementStyle& previouslyWanted, const ElementStyle& wanted) const;
    void StartRuns(PropertySet properties, const std::shared_ptr<const ElementStyle>& from,
                   const ElementStyle& wanted);
};
