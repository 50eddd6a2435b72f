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

// What new transitions start from: the element as it's currently shown.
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
    const ElementStyle& before = *element.style;
    // Ends the runs whose goal has changed. They may start again from where they are now.
    const auto hasNewGoal = [&](const Run& run) { return !KindOf(run.property).equal(before, wanted); };
    std::erase_if(runs, hasNewGoal);

    PropertySet animated; // by the new style, and not running yet
    for (const PropertySet& properties : wanted.transitionProperty) animated |= properties;
    for (const Run& run : runs) animated.reset(size_t(run.property));

    PropertySet changing;
    Each(animated, [&](Property property) {
        const PropertyKind& propertyKind = KindOf(property);
        if (propertyKind.equal(before, wanted)) return;
        // It already looks as wanted if it changes back before its previous transition has begun to show.
        const bool isShown = propertyKind.equal(shown, wanted);
        if (!isShown) changing.set(size_t(property));
    });
    if (changing.any()) StartRuns(changing, StartingStyle(element, shown, wanted), wanted);
}

void Element::Transitions::StartRuns(PropertySet properties, const std::shared_ptr<const ElementStyle>& from,
                                     const ElementStyle& wanted) {
    // Starts with the last entry, since that wins if there are several for a property.
    const auto entries = std::views::iota(size_t(0), wanted.transitionProperty.size());
    for (size_t entry : entries | std::views::reverse) {
        const PropertySet propertiesOfEntry = wanted.transitionProperty[entry] & properties;
        properties &= ~propertiesOfEntry;
        const double duration = EntryAt(wanted.transitionDuration, entry, 0.f);
        const double delay = EntryAt(wanted.transitionDelay, entry, 0.f);
        if (duration + delay <= 0) continue;
        Each(propertiesOfEntry, [&](Property property) {
            if (!KindOf(property).canMix(*from, wanted)) return;
            runs.push_back({.property = property,
                            .from = from,
                            .begin = Clock::UnscaledTime() + delay / 1000,
                            .duration = duration / 1000,
                            .ease = EntryAt(wanted.transitionTimingFunction, entry, Ease(DefaultEase))});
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
