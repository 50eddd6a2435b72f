#include "app/spare/PathNodeMultiple.h"

COMPONENT(PathNodeMultiple)

SplineFollowInfo PathNodeMultiple::GetSplineAtProgress(float progress) const {
    float startPoint = 0;
    for (auto& node : pathNodes) {
        const bool isLast = &node == &pathNodes.back();
        if (node.endPoint >= progress || isLast)
            return {node.pathShape, (progress - startPoint) / (node.endPoint - startPoint)};
        startPoint = node.endPoint;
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
