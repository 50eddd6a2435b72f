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

    // The first sample at the finger's latest position. The finger has rested there since then.
    size_t restBegin = samples.size() - 1;
    while (restBegin > 0 && samples[restBegin - 1].position == samples.back().position) --restBegin;
    const double restTime = samples.back().time - samples[restBegin].time;
    if (restTime >= VelocitySampleWindow) return {};
    // The frame in which the finger lifts is incomplete, so it only counts if the samples show no movement.
    const bool hasMoved = restBegin > 0;
    if (!hasMoved) return samples[0].VelocityTo({liftedAt, Clock::Time()});

    // Measures the last part of the movement before the finger came to rest: at least one frame.
    const double windowStart = samples[restBegin].time - VelocitySampleWindow;
    size_t measuredFrom = restBegin - 1;
    while (measuredFrom > 0 && samples[measuredFrom - 1].time >= windowStart) --measuredFrom;
    return samples[measuredFrom].VelocityTo(samples[restBegin]);
}
