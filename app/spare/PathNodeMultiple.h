// PathNodeMultiple: a path on the map made of several splines, one after another.
#pragma once

#include "app/map/PathNode.h"

class PathNodeMultiple : public PathNodeBase {
public:
    struct PathNodeData {
        float endPoint = 1; // the progress at which it ends
        Ref<SplineRenderer> pathShape;
        FIELDS(endPoint, pathShape)
    };

    Vector2 GetLocalPositionAtProgress(float progress) const override;
    Vector2 GetWorldPositionAtProgress(float progress) const override;
    SplineFollowInfo GetSplineAtProgress(float progress) const override;
    void ActivatePathsUpToProgress(float progress) override;

    void Fields(Archive& archive) override { EACH_FIELD(archive, pathNodes); }

private:
    std::vector<PathNodeData> pathNodes;
};
