#include "engine/ui/TapPlaces.h"

#include "engine/base/MainLoop.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/ui/Panels.h"
#include "engine/ui/Pointers.h"

static constexpr double Rest = TapsInARow::Rest,
                        LongestWait = 0.7; // in seconds; something may dance for ever

static const StepHook forget(Step::Close, &TapPlaces::Forget);

static Ref<Panel> PageOf(const Ref<Element>& element) { return element ? element->GetPanel() : nullptr; }

static bool Hears(const Ref<Element>& element) { return element && element->IsEnabledInTree(); }

TapPlaces::Tap TapPlaces::Begin(Vector2 screenPosition, const Ref<Element>& under) {
    const Ref<Element> hearer = Pointers::HearerOfTaps(under);
    return {screenPosition, hearer, Hears(hearer), PageOf(under)};
}

// Wherever the finger went in between. Somebody who taps elsewhere has looked at the page since the last tap,
// so its place is forgotten; but not if the taps came at the same time, from two fingers.
void TapPlaces::End(std::optional<Tap> tap, double wentDown, Vector2 screenPosition,
                    const Ref<Element>& under) {
    const double looked = tap ? wentDown - Rest : wentDown;
    std::erase_if(all, [&](const Place& place) {
        return place.lifted < looked || (tap && place.lifted < wentDown && place.IsNear(screenPosition));
    });
    if (!tap) return;
    Place place{*tap};
    if (Input::HasLeft(place.position, screenPosition)) {
        place.position = screenPosition;
        if (const Ref<Panel> page = PageOf(under)) place.page = page;
        const Ref<Element> hearer = Pointers::HearerOfTaps(under);
        if (!place.IsHeardBy(hearer)) place.hearer = hearer;
        place.hears = Hears(place.hearer);
    }
    place.lifted = Clock::UnscaledTime();
    all.push_back(place);
}

bool TapPlaces::IsTooEarly(Vector2 screenPosition) {
    const Ref<Element> under = all.empty() ? nullptr : Panels::ElementAt(screenPosition);
    return std::ranges::any_of(all, [&](const Place& place) {
        return (place.IsNear(screenPosition) && place.IsTooEarly()) || place.HasJustCovered(under);
    });
}

bool TapPlaces::Refuse(Vector2 screenPosition) {
    if (!IsTooEarly(screenPosition)) return false;
    for (Place& place : all)
        if (place.IsNear(screenPosition)) place.taps.GoOn();
    return true;
}

bool TapPlaces::Place::IsNear(Vector2 screenPosition) const {
    const Vector2 screen = Display::Size();
    return (screenPosition - position).Length() < std::min(screen.x, screen.y) / 10;
}

bool TapPlaces::Place::IsTooEarly() const {
    return taps.AreUnderWay() || Clock::UnscaledTime() < std::min(moved + Rest, came + LongestWait);
}

void TapPlaces::Watch() {
    for (Place& place : all) place.Watch();
}

void TapPlaces::Place::Watch() {
    const Ref<Element> under = Panels::ElementAt(position);
    FollowPage(under);
    const Ref<Element> now = Pointers::HearerOfTaps(under);
    const Vector2 middleNow = now ? now->PanelBox().Center() : Vector2{};
    const bool isAnother = !IsHeardBy(now);
    if (isAnother) {
        hearer = now;
        hears = Hears(now);
        came = Clock::UnscaledTime();
        taps.Answered();
    }
    if (isAnother || middle != middleNow) moved = Clock::UnscaledTime();
    middle = middleNow;
}

// A button that gives way while it is pressed may leave nothing under the finger for a moment.
void TapPlaces::Place::FollowPage(const Ref<Element>& under) {
    const Ref<Panel> now = PageOf(under);
    if (!now || now == page) return;
    const auto pages = Panels::InOrder();
    if (!page || std::ranges::find(pages, now) > std::ranges::find(pages, page))
        covered = Clock::UnscaledTime();
    page = now;
}

// Whoever taps two things in quick succession doesn't mean what the first tap has brought.
bool TapPlaces::Place::HasJustCovered(const Ref<Element>& other) const {
    return page && page == PageOf(other) && Clock::UnscaledTime() < covered + Rest;
}

// A button gives way while it is pressed, and at its edge the finger is then over what lies around it.
bool TapPlaces::Place::IsHeardBy(const Ref<Element>& other) const {
    if (other == hearer) return hears == Hears(other);
    if (!Hears(hearer) || !other || !hearer->IsInside(other) || !hearer->IsDisplayed()) return false;
    const Rect box = hearer->PanelBox();
    const Vector2 beside = (hearer->GetPanel()->FromScreen(position) - box.Center()) / box.Size();
    return std::abs(beside.x) < 0.6f && std::abs(beside.y) < 0.6f;
}
