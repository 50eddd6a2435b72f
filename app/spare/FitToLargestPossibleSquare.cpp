// FitToLargestPossibleSquare: makes its rectangle the largest square that fits in its parent's, with a
// margin.

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class FitToLargestPossibleSquare : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;

    float delay = 0.3f, marginPercent = 0.1f;
};
COMPONENT(FitToLargestPossibleSquare)

void FitToLargestPossibleSquare::Fields(Archive& archive) { EACH_FIELD(archive, delay, marginPercent); }

void FitToLargestPossibleSquare::Started() {
    After(delay, [this] {
        const Vector2 parentSize = CanvasRect::BoundsOf(*GetObject()->Parent()).Size();
        const float side = std::min(parentSize.x, parentSize.y) * (1 - 2 * marginPercent);
        GetObject()->Get<CanvasRect>()->SetSize({side, side});
    });
}
