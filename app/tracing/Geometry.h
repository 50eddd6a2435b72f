// Geometry: a line or curve that's one stroke of a letter. The strokes are components of the letter's object,
// in the order taught in schools.
#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Geometry : public Component {
public:
    std::string Name;            // for authors only
    bool TreatAsDot = false;     // a single touch draws it
    bool ShouldContinue = false; // whether the previous stroke leads on to this one without lifting the brush
    Vector2 Start{-1, 0}, End{1, 0}; // in the letter's coordinates, like all its points

    // Returns the points that the stroke passes through. Strokes without any are left out.
    virtual std::vector<Vector2> Sample() const { return {}; }

    void Fields(Archive& archive) override;
};

namespace Strokewise { // because tweens have curves, too

class Line : public Geometry {
public:
    std::vector<Vector2> Sample() const override { return {Start, End}; }
};

class Curve : public Geometry {
public:
    Vector2 StartTangent{0, -1}, EndTangent{0, 1}; // the two control points that bend it

    std::vector<Vector2> Sample() const override;
    void Fields(Archive& archive) override;
};

} // namespace Strokewise
