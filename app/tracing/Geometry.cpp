#include "app/tracing/Geometry.h"

#include "app/tracing/MathHelper.h"
#include "engine/base/Fields.h"

COMPONENT(Geometry)

void Geometry::Fields(Archive& archive) { EACH_FIELD(archive, Name, TreatAsDot, ShouldContinue, Start, End); }

namespace Strokewise {

COMPONENT(Line)
COMPONENT(Curve)

void Curve::Fields(Archive& archive) {
    Geometry::Fields(archive);
    EACH_FIELD(archive, StartTangent, EndTangent);
}

std::vector<Vector2> Curve::Sample() const {
    const int count = MathHelper::GetCurveSegmentsCount(*this);
    std::vector<Vector2> points;
    for (int i = 0; i <= count; ++i)
        points.push_back(MathHelper::CalculateCubicBezierPoint(float(i) / float(count), Start, StartTangent,
                                                               EndTangent, End));
    return points;
}

} // namespace Strokewise
