#include "app/spare/TraceFiller.h"

#include "engine/base/Maths.h"

COMPONENT(TraceFiller)

void TraceFiller::Init() {
    tracePainter = GetObject()->Get<TracePainter>();
    geometryContainer = GetObject()->Get<GeometryContainer>();
    geometryRanges = geometryContainer->Ranges();
}

TraceFiller::Place TraceFiller::UpdateProgress(float progress) {
    if (geometryRanges.empty()) Init();
    if (geometryRanges.empty()) return {};
    const std::vector<GeometryData>& strokes = geometryContainer->SegmentsData;
    const float target = std::clamp(progress, 0.f, 1.f) * geometryRanges.back().End;

    tracePainter->Clear();
    Place reached;
    std::vector<Vector2> line;
    for (; reached.geometry < int(strokes.size()); ++reached.geometry) {
        const GeometryData& stroke = strokes[reached.geometry];
        const GeometryRange& range = geometryRanges[reached.geometry];
        if (!stroke.Object->ShouldContinue) Draw(std::exchange(line, {}));
        if (target >= range.End && &stroke != &strokes.back()) {
            line.insert(line.end(), stroke.Points.begin(), stroke.Points.end());
            continue;
        }
        const int last = int(stroke.Points.size()) - 2;
        while (reached.point < last && range.Start + stroke.LengthTo(reached.point + 1) < target)
            ++reached.point;
        const Vector2 from = stroke.Points[reached.point], way = stroke.Points[reached.point + 1] - from;
        const float along = target - range.Start - stroke.LengthTo(reached.point);
        line.insert(line.end(), stroke.Points.begin(), stroke.Points.begin() + reached.point + 1);
        line.push_back(from + way.Normalized() * std::min(along, way.Length()));
        break;
    }
    Draw(line);
    return reached;
}

void TraceFiller::Draw(std::vector<Vector2> positions) {
    if (positions.empty()) return;
    Object& brush = *tracePainter->BrushObject;
    const Vector2 way = positions.back() - brush.Position().Flat();
    brush.SetLocalRotation(way == Vector2{} ? 0 : SignedAngle({0, 1}, way));
    brush.SetPosition({positions.back(), brush.Position().z});
    tracePainter->AddToRenderQueue(positions);
}
