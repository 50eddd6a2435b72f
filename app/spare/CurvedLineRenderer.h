// CurvedLineRenderer: a tool for laying out the map. It draws a smooth line through its markers, which are
// the objects below it with a CurvedLinePoint.
#pragma once

#include "engine/draw/LineRenderer.h"
#include "engine/scene/Script.h"

// A marker on the line, which editors can show.
class CurvedLinePoint : public Script {
public:
    bool showGizmo = true;
    float gizmoSize = 0.1f;
    Color gizmoColor{1, 0, 0, 0.5f};

    void Fields(Archive& archive) override;
};

class CurvedLineRenderer : public Script {
public:
    void CreateLine();      // call this again after moving markers
    void GetPoints();       // CreateLine's first step: finds the markers
    void SetPointsToLine(); // CreateLine's second step: draws the line
    // From now on, draws the object's line as a mesh, which is cheaper.
    void BakeLine(Ref<Object> lineObj);

    void Fields(Archive& archive) override;

private:
    void Started() override { CreateLine(); }

    float lineSegmentSize = 0.15f;
    bool isNeedToSmooth = true;
    std::vector<Ref<CurvedLinePoint>> linePoints;
    std::vector<Vector2> linePositions;
};

struct LineSmoother {
    // Returns a curve through all the points, with more points added between them, segmentSize apart.
    static std::vector<Vector2> SmoothLine(const std::vector<Vector2>& inputPoints, float segmentSize);
};
