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
    const float place = info.Progress * float(target.Count() - 1);
    const size_t before = std::min(size_t(place), target.Count() - 1);
    const Vector2 head = target.At(info.Progress);
    auto isAt = [&](size_t point) { return (target[point].position - head).Length() < RoundingTolerance; };
    if (isAt(before)) {
        if (before > 0) CopySplineUpToIndex(info, before + 1);
        return;
    }
    CopySplineUpToIndex(info, before + 2);
    if (isAt(before + 1)) return;

    // Cuts off the last piece at the head of the line.
    const float part = place - float(before);
    SplinePoint from = target[before];
    const SplinePoint to = target[before + 1];
    const Vector2 a = from.position, b = from.position + from.right, c = to.position + to.left;
    const Vector2 handle = Lerp(Lerp(a, b, part), Lerp(b, c, part), part);
    from.right = from.right * part;
    pathShape->spline.Set(before, from);
    pathShape->spline.Set(before + 1, {.position = head,
                                       .left = handle - head,
                                       .isBroken = true,
                                       .height = Lerp(from.height, to.height, part)});
}

void PathNodeAnimated::CopySplineUpToIndex(const SplineFollowInfo& info, size_t destIndex) {
    if (std::exchange(needsToCopyInitialValues, false)) {
        GetObject()->SetPosition(info.Spline->GetObject()->Position());
        pathShape->sortingLayer = pathEndPoint->sortingLayer = info.Spline->sortingLayer;
        pathShape->order = info.Spline->order;
        pathShape->color = pathEndPoint->color = info.Spline->color;
        pathShape->sprite = info.Spline->sprite;
        pathShape->materials = info.Spline->materials;
        if (pathShape->materials.size() > 1) pathEndPoint->material = pathShape->materials[1];
        pathEndPoint->order = info.Spline->order + PathEndPointLayerOffset;
    }
    pathShape->spline.Clear();
    for (size_t i = 0; i < destIndex; ++i) pathShape->spline.Add(info.Spline->spline[i]);
}

void PathNodeAnimated::MoveEndPoint(const SplineFollowInfo&) {
    pathEndPoint->GetObject()->SetPosition({GetWorldPositionAtProgress(1), 0});
}
