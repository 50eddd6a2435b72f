// PathNodeBase: the path from one stone on the map to the next. Progress runs from 0 to 1.
#pragma once

#include "engine/draw/SplineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

struct SplineFollowInfo {
    Ref<SplineRenderer> Spline;
    float Progress = 0;
};

class PathNodeBase : public Script {
public:
    virtual Vector2 GetLocalPositionAtProgress(float progress) const = 0; // relative to the node
    virtual Vector2 GetWorldPositionAtProgress(float progress) const = 0;
    virtual SplineFollowInfo GetSplineAtProgress(float progress) const = 0;
    virtual void ActivatePathsUpToProgress(float progress) = 0; // shows the completed part
};

class PathNodeSingle : public PathNodeBase {
public:
    Ref<SplineRenderer> pathShape;

    Vector2 GetLocalPositionAtProgress(float progress) const override;
    Vector2 GetWorldPositionAtProgress(float progress) const override;
    SplineFollowInfo GetSplineAtProgress(float progress) const override { return {pathShape, progress}; }
    void ActivatePathsUpToProgress(float progress) override { GetObject()->SetActive(progress >= 1); }

    void Fields(Archive& archive) override { EACH_FIELD(archive, pathShape); }
};

// The growing end of the line, which shows the first part of the next node, with a star at its tip while it
// grows.
class PathNodeAnimated : public PathNodeSingle {
public:
    // Call both, in this order, whenever the end of the line moves.
    void GotoPercentOfSpline(const SplineFollowInfo& followInfo); // shows the spline up to its Progress
    void MoveEndPoint(const SplineFollowInfo& followInfo);        // moves the star there, too
    // A step of GotoPercentOfSpline: copies the spline's points before destIndex.
    void CopySplineUpToIndex(const SplineFollowInfo& followInfo, size_t destIndex);
    void SetEndPointActive(bool on) { pathEndPoint->GetObject()->SetActive(on); }
    void TargetNewLine() { needsToCopyInitialValues = true; } // the next spline's look will be copied, too

    void Fields(Archive& archive) override;

private:
    static constexpr float RoundingTolerance = 0.032f; // in world units
    static constexpr int PathEndPointLayerOffset = 25;

    void Created() override { SetEndPointActive(false); }
    void CopyLook(const SplineRenderer& line);

    Ref<SpriteRenderer> pathEndPoint;
    bool needsToCopyInitialValues = true;
};
