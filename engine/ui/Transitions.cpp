#include "engine/ui/Transitions.h"

#include "engine/base/Clock.h"
#include "engine/ui/Properties.h"

void Element::Transitions::Follow(const ElementStyle& before, const ElementStyle& wanted) {
    auto isSame = [](Property property, const ElementStyle& a, const ElementStyle& b) {
        return KindOf(property).equal(a, b);
    };
    PropertySet goingOn;
    std::erase_if(runs, [&](const Run& run) {
        bool stays = isSame(run.property, before, wanted);
        goingOn.set(size_t(run.property), stays);
        return !stays;
    });

    std::shared_ptr<const ElementStyle> from;
    PropertySet decided = goingOn;
    const size_t entries = wanted.transitionProperty.size();
    for (size_t i = entries; i-- > 0;) { // the last entry for a property holds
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
            if (!KindOf(property).mix(nullptr, shown, wanted, 0)) return;
            if (!from) from = std::make_shared<ElementStyle>(shown);
            runs.push_back({property, from, Clock::UnscaledTime() + delay / 1000, duration / 1000,
                            entryOf(wanted.transitionTimingFunction, TransitionCurve())});
        });
    }
}

std::vector<Property> Element::Transitions::Show(const ElementStyle& wanted, double time) {
    std::vector<Property> arrived;
    shown = wanted;
    std::erase_if(runs, [&](const Run& run) {
        double past = time - run.begin;
        if (past >= run.duration - 1e-6) {
            arrived.push_back(run.property);
            return true;
        }
        float share = past <= 0 ? 0 : run.curve(float(past / run.duration));
        KindOf(run.property).mix(&shown, *run.from, wanted, share);
        return false;
    });
    return arrived;
}
