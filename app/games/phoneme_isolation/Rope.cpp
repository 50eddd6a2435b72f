#include "app/games/phoneme_isolation/Rope.h"

#include "engine/base/Clock.h"
#include "engine/draw/LineRenderer.h"

COMPONENT(Rope)

void Rope::Fields(Archive& archive) { EACH_FIELD(archive, ropeSegLen, lineWidth, segmentLength, simulate); }

// The rope starts out hanging straight down.
void Rope::Enabled() {
    ropeSegments.clear();
    for (int i = 0; i < segmentLength; ++i) {
        const Vector2 position = GetObject()->Position().Flat() - Vector2{0, ropeSegLen * float(i)};
        ropeSegments.push_back({.posNow = position, .posOld = position});
    }
}

void Rope::FixedFrame() {
    if (!simulate) return;
    for (size_t i = 1; i < ropeSegments.size(); ++i) { // the first one hangs on the object
        RopeSegment& segment = ropeSegments[i];
        // The segment moves on as far as in the last step, and a little further down.
        const Vector2 lastMovement = segment.posNow - segment.posOld;
        segment.posOld = segment.posNow;
        segment.posNow += lastMovement + Vector2{0, Gravity * float(Clock::FixedStep)};
    }
    for (int pass = 0; pass < Passes; ++pass) ApplyConstraint();
}

void Rope::ApplyConstraint() {
    ropeSegments.front().posNow = GetObject()->Position().Flat();
    for (size_t i = 0; i + 1 < ropeSegments.size(); ++i) {
        Vector2 &first = ropeSegments[i].posNow, &second = ropeSegments[i + 1].posNow;
        const Vector2 difference = first - second;
        const float excessLength = difference.Length() - ropeSegLen;
        const Vector2 correction = difference.Normalized() * excessLength;
        if (i == 0) { // the first one hangs on the object
            second += correction;
        } else {
            first -= correction * 0.5f;
            second += correction * 0.5f;
        }
    }
}

void Rope::Frame() {
    auto line = GetObject()->Get<LineRenderer>();
    line->startWidth = lineWidth;
    line->endWidth = lineWidth;
    line->points.clear();
    for (const RopeSegment& segment : ropeSegments) line->points.push_back(segment.posNow);
}
