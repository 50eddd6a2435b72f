#include "app/games/phoneme_isolation/Rope.h"

#include "engine/base/Clock.h"
#include "engine/draw/LineRenderer.h"

COMPONENT(Rope)

void Rope::Fields(Archive& archive) { EACH_FIELD(archive, ropeSegLen, lineWidth, segmentLength, simulate); }

// The rope starts out hanging straight down.
void Rope::Enabled() {
    ropeSegments.clear();
    for (int i = 0; i < segmentLength; ++i) {
        const Vector2 place = GetObject()->Position().Flat() - Vector2{0, ropeSegLen * float(i)};
        ropeSegments.push_back({place, place});
    }
}

void Rope::FixedFrame() {
    if (!simulate) return;
    for (size_t i = 1; i < ropeSegments.size(); ++i) {
        auto& [now, old] = ropeSegments[i];
        const Vector2 velocity = now - old;
        old = now;
        now += velocity + Vector2{0, Gravity * float(Clock::FixedStep)};
    }
    for (int pass = 0; pass < Passes; ++pass) ApplyConstraint();
}

void Rope::ApplyConstraint() {
    ropeSegments.front().posNow = GetObject()->Position().Flat();
    for (size_t i = 0; i + 1 < ropeSegments.size(); ++i) {
        Vector2 &first = ropeSegments[i].posNow, &second = ropeSegments[i + 1].posNow;
        const Vector2 way = first - second;
        const Vector2 change = way.Normalized() * (way.Length() - ropeSegLen);
        if (i == 0) {
            second += change;
        } else {
            first -= change * 0.5f;
            second += change * 0.5f;
        }
    }
}

void Rope::Frame() {
    auto line = GetObject()->Get<LineRenderer>();
    line->startWidth = line->endWidth = lineWidth;
    line->points.clear();
    for (const RopeSegment& segment : ropeSegments) line->points.push_back(segment.posNow);
}
