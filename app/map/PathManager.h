// PathManager: the map's path, on which a position is a single number. Stone 3 is at 3, where the third piece
// ends and the fourth begins; 3.5 is halfway to the next stone.
#pragma once

#include "app/map/PathNode.h"
#include "engine/motion/Curve.h"

class PathManager : public Script {
public:
    std::vector<Ref<PathNodeBase>> pathNodes; // in order along the path

    float LineProgress() const { return lineProgress; } // how far the line has been drawn
    Vector2 GetPositionAtPseudoIndex(float index) const;
    void DrawLineUpTo(float index); // draws the line without animation
    Routine AnimateLineTo(float index, float duration, std::optional<Curve> easingCurve);
    void MoveAnimationNode(int index, float progress);

    void Fields(Archive& archive) override;

private:
    Ref<PathNodeAnimated> animationNode;
    Ref<SplineRenderer> followedSpline; // by the line's head
    float lineProgress = 0;
};
