// CurvedLineRenderer: a tool for whoever lays out the map: it draws a smooth line through its markers, the
// objects below it that hold a CurvedLinePoint.
#pragma once

#include "engine/draw/LineRenderer.h"
#include "engine/scene/Script.h"

// A marker of the line, for editors to show.
class CurvedLinePoint : public Script {
public:
    bool showGizmo = true;
    float gizmoSize = 0.1f;
    Color gizmoColor{1, 0, 0, 0.5f};

    void Fields(Archive& archive) override;
};

class CurvedLineRenderer : public Script {
public:
    void CreateLine(); // anew, after markers were moved
    void GetPoints();
    void SetPointsToLine();
    void BakeLine(Ref<Object> lineObj); // turns its line into a mesh, which costs less to draw

    void Fields(Archive& archive) override;

private:
    void Started() override { CreateLine(); }

    float lineSegmentSize = 0.15f;
    bool isNeedToSmooth = true;
    std::vector<Ref<CurvedLinePoint>> linePoints;
    std::vector<Vector2> linePositions;
};

struct LineSmoother {
    // The same points, with others between them that are a segment apart, on a curve through all.
    static std::vector<Vector2> SmoothLine(const std::vector<Vector2>& inputPoints, float segmentSize);
};
