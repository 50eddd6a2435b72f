#include "app/spare/CurvedLineRenderer.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/motion/Curve.h"

COMPONENT(CurvedLinePoint)
COMPONENT(CurvedLineRenderer)

void CurvedLinePoint::Fields(Archive& archive) { EACH_FIELD(archive, showGizmo, gizmoSize, gizmoColor); }

void CurvedLineRenderer::Fields(Archive& archive) { EACH_FIELD(archive, lineSegmentSize, isNeedToSmooth); }

void CurvedLineRenderer::CreateLine() {
    GetPoints();
    SetPointsToLine();
}

void CurvedLineRenderer::GetPoints() {
    linePoints = GetObject()->GetAllBelow<CurvedLinePoint>();
    linePositions.clear();
    for (auto& point : linePoints) linePositions.push_back(point->GetObject()->Position().Flat());
}

void CurvedLineRenderer::SetPointsToLine() {
    GetObject()->Get<LineRenderer>()->points =
        isNeedToSmooth ? LineSmoother::SmoothLine(linePositions, lineSegmentSize) : linePositions;
}

void CurvedLineRenderer::BakeLine(Ref<Object> lineObj) {
    auto line = lineObj->Get<LineRenderer>();
    auto baked = lineObj->Add<MeshRenderer>();
    baked->mesh = line->Bake();
    baked->material = line->material;
    baked->sortingLayer = line->sortingLayer;
    baked->order = line->order;
    line->SetEnabled(false);
}

std::vector<Vector2> LineSmoother::SmoothLine(const std::vector<Vector2>& inputPoints, float segmentSize) {
    if (inputPoints.empty()) return {};
    Curve x, y;
    for (size_t i = 0; i < inputPoints.size(); ++i) {
        x.keys.push_back({float(i), inputPoints[i].x});
        y.keys.push_back({float(i), inputPoints[i].y});
    }
    for (size_t i = 0; i < inputPoints.size(); ++i) {
        x.Smooth(i);
        y.Smooth(i);
    }
    std::vector<Vector2> smooth{inputPoints.front()};
    for (size_t i = 0; i + 1 < inputPoints.size(); ++i) {
        const int segments = int((inputPoints[i + 1] - inputPoints[i]).Length() / segmentSize);
        for (int step = 1; step < segments; ++step) {
            const float time = float(i) + float(step) / float(segments);
            smooth.push_back({x(time), y(time)});
        }
        smooth.push_back(inputPoints[i + 1]);
    }
    return smooth;
}
