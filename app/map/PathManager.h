// PathManager: the path of the map by one number. Stone 3 lies at 3, where the third piece ends and the
// fourth begins; 3.5 is halfway to the next stone.
#pragma once

#include "app/map/PathNode.h"
#include "engine/motion/Curve.h"

class PathManager : public Script {
public:
    std::vector<Ref<PathNodeBase>> pathNodes; // in their order

    float LineProgress() const { return lineProgress; } // how far the line is drawn
    Vector2 GetPositionAtPseudoIndex(float index) const;
    void DrawLineUpTo(float index); // draws the whole line at once
    Routine AnimateLineTo(float index, float duration, std::optional<Curve> easingCurve);
    void MoveAnimationNode(int index, float progress);

    void Fields(Archive& archive) override;

private:
    Ref<PathNodeAnimated> animationNode;
    Ref<SplineRenderer> followed; // the spline along which the line's head goes
    float lineProgress = 0;
};
