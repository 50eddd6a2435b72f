// PathManager: the map's path, on which a position is a single number. Stone 3 is at 3, where the third piece
// ends and the fourth begins; 3.5 is halfway to the next stone.
#pragma once

#include "app/map/PathNode.h"
#include "engine/motion/Curve.h"

class PathManager : public Script {
public:
    std::vector<Ref<PathNodeBase>> pathNodes; // the pieces, in order along the path

    float LineProgress() const { return lineProgress; } // how far the line has been drawn
    // The index of these three is a position on the path, which may be between two stones.
    Vector2 GetPositionAtPseudoIndex(float index) const; // in world units
    void DrawLineUpTo(float index);                      // draws the line without animation
    // Without a curve, the line grows at a steady speed.
    Routine AnimateLineTo(float index, float duration, std::optional<Curve> easingCurve);
    // Ends the line within a node, from 0 at its start to 1 at its end.
    void MoveAnimationNode(int index, float progress);

    void Fields(Archive& archive) override;

private:
    Ref<PathNodeAnimated> animationNode; // draws the end of the line, up to somewhere within a node
    Ref<SplineRenderer> followedSpline;  // the node's curve, of which animationNode shows the first part
    float lineProgress = 0;
};
