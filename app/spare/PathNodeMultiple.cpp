#include "app/spare/PathNodeMultiple.h"

COMPONENT(PathNodeMultiple)

SplineFollowInfo PathNodeMultiple::GetSplineAtProgress(float progress) const {
    float begin = 0;
    for (auto& node : pathNodes) {
        if (node.endPoint >= progress || &node == &pathNodes.back())
            return {node.pathShape, (progress - begin) / (node.endPoint - begin)};
        begin = node.endPoint;
    }
    return {};
}

Vector2 PathNodeMultiple::GetLocalPositionAtProgress(float progress) const {
    const SplineFollowInfo info = GetSplineAtProgress(progress);
    return info.Spline->spline.At(info.Progress);
}

Vector2 PathNodeMultiple::GetWorldPositionAtProgress(float progress) const {
    return GetSplineAtProgress(progress).Spline->GetObject()->Position().Flat() +
           GetLocalPositionAtProgress(progress);
}

void PathNodeMultiple::ActivatePathsUpToProgress(float progress) {
    GetObject()->SetActive(true);
    for (auto& node : pathNodes) node.pathShape->GetObject()->SetActive(progress >= node.endPoint);
}
