#include "app/tracing/GeometryContainer.h"

#include "app/tracing/MathHelper.h"

COMPONENT(GeometryContainer)

float GeometryData::LengthTo(size_t point) const {
    float length = 0;
    for (size_t i = 0; i < point; ++i) length += (Points[i + 1] - Points[i]).Length();
    return length;
}

std::vector<GeometryRange> GeometryContainer::Ranges() const {
    std::vector<GeometryRange> ranges;
    for (const GeometryData& stroke : SegmentsData) {
        const float start = ranges.empty() ? 0 : ranges.back().End;
        ranges.push_back({start, start + stroke.Length()});
    }
    return ranges;
}

void GeometryContainer::Frame() {
    if (!UpdatesSegments) return;
    UpdatesSegments = false;
    UpdateSegments();
}

void GeometryContainer::UpdateSegments() {
    const Object& letter = *GetObject();
    const Vector2 position = letter.Position().Flat();
    // If the scale is 0, a tiny one takes its place, so that strokes still have a direction.
    const Vector2 scale = MathHelper::GetNonZeroVector(letter.localScale.Flat());
    SegmentsData.clear();
    for (const Ref<Geometry>& stroke : letter.GetAll<Geometry>()) {
        std::vector<Vector2> points = stroke->Sample();
        if (points.empty()) continue;
        for (Vector2& point : points)
            point = MathHelper::TransformPoint(point, letter.Rotation(), scale, position);
        SegmentsData.push_back({stroke, std::move(points)});
    }
}
