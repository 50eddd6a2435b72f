#include "engine/input/FingerTrail.h"

#include "engine/base/Clock.h"

void FingerTrail::AppendSample(Vector2 position) {
    samples.push_back({position, Clock::Time()});
    if (samples.size() > MaxVelocitySamples) samples.erase(samples.begin());
}

Vector2 FingerTrail::Sample::VelocityTo(const Sample& next) const {
    const double seconds = next.time - time;
    return seconds > 0 ? (next.position - position) / float(seconds) : Vector2();
}

Vector2 FingerTrail::ComputeVelocity(Vector2 liftedAt) const {
    if (samples.empty()) return {};

    // The finger has rested since the first sample at its latest position.
    size_t end = samples.size() - 1;
    while (end > 0 && samples[end - 1].position == samples.back().position) --end;
    const double restTime = samples.back().time - samples[end].time;
    if (restTime >= VelocitySampleWindow) return {};
    // The frame in which it lifts is incomplete, and only counts if there's no other movement.
    if (end == 0) return samples[0].VelocityTo({liftedAt, Clock::Time()});

    // Measures the last part of its movement, which is at least one frame long.
    const double windowStart = samples[end].time - VelocitySampleWindow;
    size_t begin = end - 1;
    while (begin > 0 && samples[begin - 1].time >= windowStart) --begin;
    return samples[begin].VelocityTo(samples[end]);
}
