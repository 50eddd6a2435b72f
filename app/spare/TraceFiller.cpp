#include "app/spare/TraceFiller.h"

#include "engine/base/Maths.h"

COMPONENT(TraceFiller)

void TraceFiller::Init() {
    tracePainter = GetObject()->Get<TracePainter>();
    geometryContainer = GetObject()->Get<GeometryContainer>();
    geometryRanges = geometryContainer->Ranges();
}

// Returns the last point of the stroke before this length, which is measured from the letter's start.
static int PointBefore(float length, const GeometryData& stroke, const GeometryRange& range) {
    const int secondToLast = int(stroke.Points.size()) - 2;
    int point = 0;
    while (point < secondToLast && range.Start + stroke.LengthTo(point + 1) < length) ++point;
    return point;
}

// Adds the stroke up to this length, which is measured from the letter's start. The line usually ends between
// two of the stroke's points. Returns the point before its end.
static int AddPartOfStroke(std::vector<Vector2>& line, float length, const GeometryData& stroke,
                           const GeometryRange& range) {
    const std::vector<Vector2>& points = stroke.Points;
    const int point = PointBefore(length, stroke, range);
    line.insert(line.end(), points.begin(), points.begin() + point + 1);
    const Vector2 toNext = points[point + 1] - points[point];
    const float distance = length - range.Start - stroke.LengthTo(point);
    line.push_back(points[point] + toNext.Normalized() * std::min(distance, toNext.Length()));
    return point;
}

// Draws the letter from its start up to this share of its length, and returns the last point reached.
TraceFiller::Place TraceFiller::UpdateProgress(float progress) {
    if (geometryRanges.empty()) Init();
    if (geometryRanges.empty()) return {};
    const std::vector<GeometryData>& strokes = geometryContainer->SegmentsData;
    const float lengthToDraw = std::clamp(progress, 0.f, 1.f) * geometryRanges.back().End;

    tracePainter->Clear();
    std::vector<Vector2> line; // may consist of several strokes
    for (size_t i = 0; i < strokes.size(); ++i) {
        const GeometryData& stroke = strokes[i];
        const GeometryRange& range = geometryRanges[i];
        if (!stroke.Object->ShouldContinue) { // the pen is lifted before this stroke
            Draw(line);
            line.clear();
        }
        const bool isLast = i + 1 == strokes.size();
        const bool isDrawnWhole = lengthToDraw >= range.End && !isLast;
        if (!isDrawnWhole) {
            const int point = AddPartOfStroke(line, lengthToDraw, stroke, range);
            Draw(line);
            return {.geometry = int(i), .point = point};
        }
        line.insert(line.end(), stroke.Points.begin(), stroke.Points.end());
    }
    return {}; // not reached, since the line always ends on one of the strokes
}

void TraceFiller::Draw(const std::vector<Vector2>& positions) {
    if (positions.empty()) return;
    Object& brush = *tracePainter->BrushObject;
    const Vector2 direction = positions.back() - brush.Position().Flat();
    brush.SetLocalRotation(direction == Vector2{} ? 0 : SignedAngle({0, 1}, direction));
    brush.SetPosition({positions.back(), brush.Position().z});
    tracePainter->AddToRenderQueue(positions);
}
