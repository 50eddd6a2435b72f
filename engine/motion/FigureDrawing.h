// FigureDrawing: what a Figure can show and do. The content build makes it from a `.figure` file.
//
// The drawing's clips say how parts move away from where they are drawn: places and angles are added to the
// drawing's own, scales multiply them.
#pragma once

#include "engine/motion/Animation.h"
#include "engine/scene/ObjectTemplate.h"

struct FigureLook {
    std::string name;
    Asset<ObjectTemplate> parts;
    FIELDS(name, parts)
};

// A part that is there while a switch is on, or while it is off.
struct FigureSwitch {
    std::string name, part;
    bool isOff = false;
    FIELDS(name, part, isOff)
};

// A part that takes a colour.
struct FigureColor {
    std::string name, part;
    FIELDS(name, part)
};

// Where a part is.
struct FigureNumber {
    std::string name, part;
    AnimatedValue value = AnimatedValue::PositionX; // or PositionY, or Rotation
    FIELDS(name, part, value)
};

class FigureDrawing : public Animation {
public:
    Vector2 size, center;          // of all that it can fill, in units around the point on which it stands
    std::vector<FigureLook> looks; // the first is its own
    std::vector<FigureSwitch> switches;
    std::vector<std::string> on; // the switches that are on from the beginning
    std::vector<FigureColor> colors;
    std::vector<FigureNumber> numbers;
    void Fields(Archive& archive) override;
};
