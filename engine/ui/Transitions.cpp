#include "engine/ui/Transitions.h"

#include "engine/base/Clock.h"
#include "engine/ui/Properties.h"

// Points and percentages can't be mixed, so the starting value is converted to the unit of the final one.
static void MatchUnits(ElementStyle& from, const ElementStyle& to, Vector2 own, Vector2 around) {
    auto match = [](Length& start, Length end, float whole) {
        if (start.unit == end.unit || start.IsAuto() || end.IsAuto() || whole <= 0) return;
        start = end.unit == Length::Unit::Percent ? Length::Percent(start.value / whole * 100)
                                                  : Length(start.Of(whole));
    };
    match(from.translate.x, to.translate.x, own.x);
    match(from.translate.y, to.translate.y, own.y);
    match(from.flex.width, to.flex.width, around.x);
    match(from.flex.height, to.flex.height, around.y);
    match(from.flex.inset.left, to.flex.inset.left, around.x);
    match(from.flex.inset.top, to.flex.inset.top, around.y);
    match(from.flex.inset.right, to.flex.inset.right, around.x);
    match(from.flex.inset.bottom, to.flex.inset.bottom, around.y);
}

void Element::Transitions::Follow(const Element& element, const ElementStyle& wanted) {
    const ElementStyle& before = *element.style;
    auto isSame = [](Property property, const ElementStyle& a, const ElementStyle& b) {
        return KindOf(property).equal(a, b);
    };
    PropertySet goingOn;
    std::erase_if(runs, [&](const Run& run) {
        bool stays = isSame(run.property, before, wanted);
        goingOn.set(size_t(run.property), stays);
        return !stays;
    });

    std::shared_ptr<ElementStyle> from;
    PropertySet decided = goingOn;
    const size_t entries = wanted.transitionProperty.size();
    for (size_t i = entries; i-- > 0;) { // the last entry for a property wins
        auto entryOf = [i](const auto& list, auto none) {
            return list.empty() ? none : list[i % list.size()];
        };
        double duration = entryOf(wanted.transitionDuration, 0.f),
               delay = entryOf(wanted.transitionDelay, 0.f);
        PropertySet properties = wanted.transitionProperty[i] & ~decided;
        decided |= properties;
        if (duration + delay <= 0) continue;
        Each(properties, [&](Property property) {
            if (isSame(property, before, wanted) || isSame(property, shown, wanted)) return;
            if (!from) {
                from = std::make_shared<ElementStyle>(shown);
                Vector2 around = element.parent ? element.parent->ContentBox().Size() : Vector2();
                MatchUnits(*from, wanted, element.Box().Size(), around);
            }
            if (!KindOf(property).mix(nullptr, *from, wanted, 0)) return;
            runs.push_back({property, from, Clock::UnscaledTime() + delay / 1000, duration / 1000,
                            entryOf(wanted.transitionTimingFunction, Ease(DefaultEase))});
        });
    }
}

std::vector<Property> Element::Transitions::Show(const ElementStyle& wanted, double time) {
    std::vector<Property> arrived;
    shown = wanted;
    std::erase_if(runs, [&](const Run& run) {
        double past = time - run.begin;
        if (past >= run.duration - Clock::Tolerance) {
            arrived.push_back(run.property);
            return true;
        }
        float share = past <= 0 ? 0 : float(run.ease(past / run.duration));
        KindOf(run.property).mix(&shown, *run.from, wanted, share);
        return false;
    });
    return arrived;
}
