#include "engine/input/FingerTrail.h"

#include "engine/base/Clock.h"

#include <algorithm>

void FingerTrail::AppendSample(Vector2 place) {
    samples.push_back({place, Clock::Time()});
    if (samples.size() > MaxVelocitySamples) samples.erase(samples.begin());
}

Vector2 FingerTrail::ComputeVelocity(Vector2 liftedAt) const {
    if (samples.empty()) return {};
    const auto isElsewhere = [&](const Sample& sample) { return sample.place != samples.back().place; };
    const auto last =
        std::find_if(samples.rbegin(), samples.rend(), isElsewhere).base(); // when it last moved
    if (samples.back().time - last->time >= VelocitySampleWindow) return {};
    const auto speed = [](const Sample& from, const Sample& to) {
        const double seconds = to.time - from.time;
        return seconds > 0 ? (to.place - from.place) / float(seconds) : Vector2();
    };
    // The frame in which it lifts is incomplete, and only counts if there's no other.
    if (last == samples.begin()) return speed(*last, {liftedAt, Clock::Time()});
    const auto isRecent = [&](const Sample& sample) {
        return sample.time >= last->time - VelocitySampleWindow;
    };
    return speed(*std::min(std::ranges::find_if(samples, isRecent), last - 1), *last);
}
