// FigureDrawing: everything a Figure can show and do. The content build generates it from a `.figure` file.
//
// Its clips move parts relative to how they're drawn: positions and angles are added to the drawn ones, and
// scales are multiplied.
#pragma once

#include "engine/motion/Animation.h"
#include "engine/scene/ObjectTemplate.h"

struct FigureLook {
    std::string name;
    Asset<ObjectTemplate> parts;
    FIELDS(name, parts)
};

// A part that's visible only while a switch is on, or only while it's off.
struct FigureSwitch {
    std::string name, part;
    bool isVisibleWhileOff = false;
    void Fields(Archive& archive) {
        EACH_FIELD(archive, name, part);
        archive("isOff", isVisibleWhileOff);
    }
};

// A part whose color can be changed.
struct FigureColor {
    std::string name, part;
    FIELDS(name, part)
};

// A part's position or angle.
struct FigureNumber {
    std::string name, part;
    AnimatedValue value = AnimatedValue::PositionX; // or PositionY, or Rotation
    FIELDS(name, part, value)
};

class FigureDrawing : public Animation {
public:
    Vector2 size, center;          // size and center of the area it can fill, in units from where it stands
    std::vector<FigureLook> looks; // the first is the default
    std::vector<FigureSwitch> switches;
    std::vector<std::string> switchesOnByDefault;
    std::vector<FigureColor> colors;
    std::vector<FigureNumber> numbers;
    void Fields(Archive& archive) override;
};
