// Screen: how large it is, how it is held, and which parts of it can be seen and touched.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"

#include <vector>

ENUM(ScreenOrientation, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

class Screen {
public:
    static Vector2 Size();  // in pixels
    static Rect SafeArea(); // in pixels, from the bottom left
    static Sides<float> UnsafeEdges(); // what lies around it
    static ScreenOrientation Orientation();
    static bool IsLandscape() { return Size().x >= Size().y; }
    // Size, orientation or safe area. Raised at the beginning of a frame.
    static inline Event<> Changed;

    // The screen turns by itself among these directions, and at once to the first if it is held in none of
    // them. A window on a desktop keeps the shape that a person gives it.
    static void Allow(std::vector<ScreenOrientation> directions);
    static void AllowAll();

    // A person turns the device. It does not follow into a direction that is not allowed.
    static bool Turn(ScreenOrientation direction);
};
