// Geometry: a part of a letter that is drawn in one go. The parts stand on the letter's object, one after the
// other, as a school teaches to write them.
#pragma once

#include "engine/base/Vector.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Geometry : public Component {
public:
    std::string Name;                // for its author
    bool TreatAsDot = false;         // a touch is enough to draw it
    bool ShouldContinue = false;     // follows the part before without lifting the finger
    Vector2 Start{-1, 0}, End{1, 0}; // in the letter's space, as all its points

    // The points that it goes through; a part without any is left out.
    virtual std::vector<Vector2> Sample() const { return {}; }

    void Fields(Archive& archive) override;
};

namespace Strokewise { // tweens have curves, too

class Line : public Geometry {
public:
    std::vector<Vector2> Sample() const override { return {Start, End}; }
};

class Curve : public Geometry {
public:
    Vector2 StartTangent{0, -1}, EndTangent{0, 1}; // the two points that pull it from its straight way

    std::vector<Vector2> Sample() const override;
    void Fields(Archive& archive) override;
};

} // namespace Strokewise
