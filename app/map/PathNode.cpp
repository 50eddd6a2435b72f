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

void PathNodeAnimated::GotoPercentOfSpline(const SplineFollowInfo& info) {
    const Spline& target = info.Spline->spline;
    const float position = info.Progress * float(target.Count() - 1); // 2.5 is halfway from point 2 to 3
    const size_t previous = std::min(size_t(position), target.Count() - 1), next = previous + 1;
    const Vector2 head = target.At(info.Progress);
    auto isHeadAt = [&](size_t point) {
        return (target[point].position - head).Length() < RoundingTolerance;
    };
    if (isHeadAt(previous)) {
        if (previous > 0) CopySplineUpToIndex(info, previous + 1); // a single point isn't a line yet
        return;
    }
    CopySplineUpToIndex(info, next + 1);
    if (isHeadAt(next)) return;

    // Splits the last segment at the head, and keeps its first part.
    const float part = position - float(previous);
    SplinePoint start = target[previous];
    const SplinePoint end = target[next];
    const Vector2 startHandle = start.position + start.right, endHandle = end.position + end.left;
    const Vector2 headHandle =
        Lerp(Lerp(start.position, startHandle, part), Lerp(startHandle, endHandle, part), part);
    start.right = start.right * part;
    pathShape->spline.Set(previous, start);
    pathShape->spline.Set(next, {.position = head,
                                 .left = headHandle - head,
                                 .isBroken = true,
                                 .height = Lerp(start.height, end.height, part)});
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
    if (line.materials.size() > 1) pathEndPoint->material = line.materials[1];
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
