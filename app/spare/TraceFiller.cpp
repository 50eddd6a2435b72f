#include "app/spare/TraceFiller.h"

#include "engine/base/Maths.h"

COMPONENT(TraceFiller)

void TraceFiller::Init() {
    tracePainter = GetObject()->Get<TracePainter>();
    geometryContainer = GetObject()->Get<GeometryContainer>();
    geometryRanges = geometryContainer->Ranges();
}

// The point of a stroke after which it reaches the target, a distance along the whole letter.
static int PointBefore(float target, const GeometryData& stroke, const GeometryRange& range) {
    const int secondToLast = int(stroke.Points.size()) - 2;
    int point = 0;
    while (point < secondToLast && range.Start + stroke.LengthTo(point + 1) < target) ++point;
    return point;
}

TraceFiller::Place TraceFiller::UpdateProgress(float progress) {
    if (geometryRanges.empty()) Init();
    if (geometryRanges.empty()) return {};
    const std::vector<GeometryData>& strokes = geometryContainer->SegmentsData;
    const float target = std::clamp(progress, 0.f, 1.f) * geometryRanges.back().End;

    tracePainter->Clear();
    std::vector<Vector2> line;
    for (size_t i = 0; i < strokes.size(); ++i) {
        const GeometryData& stroke = strokes[i];
        const GeometryRange& range = geometryRanges[i];
        const std::vector<Vector2>& points = stroke.Points;
        if (!stroke.Object->ShouldContinue) { // the pen is lifted before this stroke
            Draw(line);
            line.clear();
        }
        const bool isLast = i + 1 == strokes.size();
        if (target >= range.End && !isLast) {
            line.insert(line.end(), points.begin(), points.end());
            continue;
        }
        const int point = PointBefore(target, stroke, range);
        line.insert(line.end(), points.begin(), points.begin() + point + 1);
        // The line ends between this point and the next.
        const Vector2 toNext = points[point + 1] - points[point];
        const float distance = target - range.Start - stroke.LengthTo(point);
        line.push_back(points[point] + toNext.Normalized() * std::min(distance, toNext.Length()));
        Draw(line);
        return {.geometry = int(i), .point = point};
    }
    return {};
}

void TraceFiller::Draw(const std::vector<Vector2>& positions) {
    if (positions.empty()) return;
    Object& brush = *tracePainter->BrushObject;
    const Vector2 direction = positions.back() - brush.Position().Flat();
    brush.SetLocalRotation(direction == Vector2{} ? 0 : SignedAngle({0, 1}, direction));
    brush.SetPosition({positions.back(), brush.Position().z});
    tracePainter->AddToRenderQueue(positions);
}
