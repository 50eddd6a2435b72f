#include "engine/input/FingerTrail.h"

#include "engine/base/Clock.h"

void FingerTrail::AppendSample(Vector2 place) {
    samples.push_back({place, Clock::Time()});
    if (samples.size() > MaxVelocitySamples) samples.erase(samples.begin());
}

Vector2 FingerTrail::Sample::VelocityTo(const Sample& next) const {
    const double seconds = next.time - time;
    return seconds > 0 ? (next.place - place) / float(seconds) : Vector2();
}

Vector2 FingerTrail::ComputeVelocity(Vector2 liftedAt) const {
    if (samples.empty()) return {};

    size_t last = samples.size() - 1; // the sample in which it last moved
    while (last > 0 && samples[last - 1].place == samples.back().place) --last;
    const double restTime = samples.back().time - samples[last].time;
    if (restTime >= VelocitySampleWindow) return {};
    // The frame in which it lifts is incomplete, and only counts if there's no other.
    if (last == 0) return samples[0].VelocityTo({liftedAt, Clock::Time()});

    size_t first = last - 1;
    const double windowStart = samples[last].time - VelocitySampleWindow;
    while (first > 0 && samples[first - 1].time >= windowStart) --first;
    return samples[first].VelocityTo(samples[last]);
}
