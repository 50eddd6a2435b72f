#include "app/map/PathNode.h"

#include "engine/draw/SpriteRenderer.h"

COMPONENT(PathNodeSingle)
COMPONENT(PathNodeAnimated)

Vector2 PathNodeSingle::GetLocalPositionAtProgress(float progress) const {
    return pathShape->spline.At(progress);
}

Vector2 PathNodeSingle::GetWorldPositionAtProgress(float progress) const {
    return GetObject()->Position().Flat() + GetLocalPositionAtProgress(progress);
}

void PathNodeAnimated::Fields(Archive& archive) {
    PathNodeSingle::Fields(archive);
    EACH_FIELD(archive, pathEndPoint);
}

// Cuts off the end of a line's segment without changing the shape of the rest (De Casteljau's algorithm).
// `cut` is the point of the segment at remainingFraction.
static void CutSegment(SplinePoint& start, SplinePoint& end, Vector2 cut, float remainingFraction) {
    const Vector2 startHandle = start.position + start.right, endHandle = end.position + end.left;
    const Vector2 newStartHandle = Lerp(start.position, startHandle, remainingFraction);
    const Vector2 betweenHandles = Lerp(startHandle, endHandle, remainingFraction);
    const Vector2 cutHandle = Lerp(newStartHandle, betweenHandles, remainingFraction);
    start.right = start.right * remainingFraction;
    end = {.position = cut,
           .left = cutHandle - cut,
           .isBroken = true, // the line ends here, so there's no right handle that continues the left one
           .height = Lerp(start.height, end.height, remainingFraction)};
}

// Copies the spline up to info.Progress, from 0 to 1, and cuts the last segment there.
void PathNodeAnimated::GotoPercentOfSpline(const SplineFollowInfo& info) {
    const Spline& target = info.Spline->spline;
    const float position = info.Progress * float(target.Count() - 1); // 2.5 is halfway from point 2 to 3
    const size_t previous = std::min(size_t(position), target.Count() - 1);
    const size_t next = previous + 1;
    const Vector2 head = target.At(info.Progress);
    auto isHeadAt = [&](size_t point) {
        return (target[point].position - head).Length() < RoundingTolerance;
    };
    // CopySplineUpToIndex doesn't copy the point at its index, so the index has to be 1 higher.
    if (isHeadAt(previous)) { // always true at the last point, which has no next one
        if (previous > 0) CopySplineUpToIndex(info, previous + 1); // a single point isn't a line yet
        return;
    }
    CopySplineUpToIndex(info, next + 1);
    if (isHeadAt(next)) return;

    SplinePoint start = target[previous], end = target[next];
    CutSegment(start, end, head, position - float(previous));
    pathShape->spline.Set(previous, start);
    pathShape->spline.Set(next, end);
}

void PathNodeAnimated::CopyLook(const SplineRenderer& line) {
    GetObject()->SetPosition(line.GetObject()->Position());
    pathShape->sortingLayer = line.sortingLayer;
    pathShape->order = line.order;
    pathShape->color = line.color;
    pathShape->sprite = line.sprite;
    pathShape->materials = line.materials;

    pathEndPoint->sortingLayer = line.sortingLayer;
    pathEndPoint->order = line.order + PathEndPointLayerOffset;
    pathEndPoint->color = line.color;
    const bool hasEndMaterial = line.materials.size() > 1; // the first one is for the line itself
    if (hasEndMaterial) pathEndPoint->material = line.materials[1];
}

void PathNodeAnimated::CopySplineUpToIndex(const SplineFollowInfo& info, size_t destIndex) {
    if (needsToCopyInitialValues) {
        needsToCopyInitialValues = false;
        CopyLook(*info.Spline);
    }
    pathShape->spline.Clear();
    for (size_t i = 0; i < destIndex; ++i) pathShape->spline.Add(info.Spline->spline[i]);
}

void PathNodeAnimated::MoveEndPoint(const SplineFollowInfo&) {
    pathEndPoint->GetObject()->SetPosition({GetWorldPositionAtProgress(1), 0});
}
