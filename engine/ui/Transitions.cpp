#include "engine/ui/Transitions.h"

#include "engine/base/Clock.h"
#include "engine/ui/Properties.h"

#include <ranges>

// Points and percentages can't be mixed, so this converts the starting value to the unit of the final one.
static void MatchUnit(Length& start, Length end, float hundredPercent) {
    const bool canConvert = !start.IsAuto() && !end.IsAuto() && hundredPercent > 0;
    if (start.unit == end.unit || !canConvert) return;
    const float points = start.Of(hundredPercent);
    if (end.unit == Length::Unit::Percent)
        start = Length::Percent(points / hundredPercent * 100);
    else
        start = Length(points);
}

// What new transitions start from: the element as it's currently shown, but with its position and size in the
// same units as in the wanted style, so that they can be mixed.
static std::shared_ptr<const ElementStyle> StartingStyle(const Element& element, const ElementStyle& shown,
                                                         const ElementStyle& wanted) {
    const Ref<Element> parent = element.Parent();
    const Vector2 size = element.Box().Size(), parentSize = parent ? parent->ContentBox().Size() : Vector2();
    auto from = std::make_shared<ElementStyle>(shown);
    MatchUnit(from->translate.x, wanted.translate.x, size.x);
    MatchUnit(from->translate.y, wanted.translate.y, size.y);
    MatchUnit(from->flex.width, wanted.flex.width, parentSize.x);
    MatchUnit(from->flex.height, wanted.flex.height, parentSize.y);
    MatchUnit(from->flex.inset.left, wanted.flex.inset.left, parentSize.x);
    MatchUnit(from->flex.inset.top, wanted.flex.inset.top, parentSize.y);
    MatchUnit(from->flex.inset.right, wanted.flex.inset.right, parentSize.x);
    MatchUnit(from->flex.inset.bottom, wanted.flex.inset.bottom, parentSize.y);
    return from;
}

// Lists that are shorter than transitionProperty repeat.
template <class T> static T EntryAt(const std::vector<T>& list, size_t index, const T& fallback) {
    return list.empty() ? fallback : list[index % list.size()];
}

void Element::Transitions::UpdateRuns(const Element& element, const ElementStyle& wanted) {
    const ElementStyle& previouslyWanted = *element.style;
    // Ends the runs whose goal has changed. They may start again from where they are now.
    const auto hasNewGoal = [&](const Run& run) {
        return !KindOf(run.property).equal(previouslyWanted, wanted);
    };
    std::erase_if(runs, hasNewGoal);

    const PropertySet toStart = PropertiesToStart(previouslyWanted, wanted);
    if (toStart.any()) StartRuns(toStart, StartingStyle(element, shown, wanted), wanted);
}

// The properties that the new style changes and animates, except those that are already running.
PropertySet Element::Transitions::PropertiesToStart(const ElementStyle& previouslyWanted,
                                                    const ElementStyle& wanted) const {
    PropertySet candidates;
    for (const PropertySet& properties : wanted.transitionProperty) candidates |= properties;
    for (const Run& run : runs) candidates.reset(size_t(run.property));

    PropertySet toStart;
    Each(candidates, [&](Property property) {
        const PropertyKind& propertyKind = KindOf(property);
        if (propertyKind.equal(previouslyWanted, wanted)) return;
        // If a change is undone before it could be seen, there's nothing to animate.
        const bool isAlreadyShown = propertyKind.equal(shown, wanted);
        if (!isAlreadyShown) toStart.set(size_t(property));
    });
    return toStart;
}

void Element::Transitions::StartRuns(PropertySet properties, const std::shared_ptr<const ElementStyle>& from,
                                     const ElementStyle& wanted) {
    // Starts with the last entry, since that wins if there are several for a property.
    const auto indices = std::views::iota(size_t(0), wanted.transitionProperty.size());
    for (size_t index : indices | std::views::reverse) {
        const PropertySet propertiesOfEntry = wanted.transitionProperty[index] & properties;
        properties &= ~propertiesOfEntry; // earlier entries no longer apply to these
        const double durationInMs = EntryAt(wanted.transitionDuration, index, 0.f);
        const double delayInMs = EntryAt(wanted.transitionDelay, index, 0.f);
        if (durationInMs + delayInMs <= 0) continue;
        Each(propertiesOfEntry, [&](Property property) {
            if (!KindOf(property).canMix(*from, wanted)) return;
            runs.push_back({.property = property,
                            .from = from,
                            .begin = Clock::UnscaledTime() + delayInMs / 1000,
                            .duration = durationInMs / 1000,
                            .ease = EntryAt(wanted.transitionTimingFunction, index, Ease(DefaultEase))});
        });
    }
}

bool Element::Transitions::Run::HasEnded(double time) const {
    return time - begin >= duration - Clock::Tolerance;
}

std::vector<Property> Element::Transitions::Advance(const ElementStyle& wanted, double time) {
    std::vector<Property> ended;
    shown = wanted;
    for (const Run& run : runs) {
        if (run.HasEnded(time)) {
            ended.push_back(run.property);
            continue;
        }
        const double elapsed = time - run.begin; // negative during the delay
        const float progress = elapsed <= 0 ? 0 : float(run.ease(elapsed / run.duration));
        KindOf(run.property).mix(shown, *run.from, wanted, progress);
    }
    std::erase_if(runs, [time](const Run& run) { return run.HasEnded(time); });
    return ended;
}
