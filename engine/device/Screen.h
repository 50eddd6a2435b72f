// Screen: its size and orientation, and which parts of it can be seen and touched.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/base/Vector.h"

#include <vector>

ENUM(ScreenOrientation, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

class Screen {
public:
    static Vector2 Size();                // in pixels
    static Rect SafeArea();               // in pixels, from the bottom left
    static Sides<float> SafeAreaInsets(); // the margins around it
    static ScreenOrientation Orientation();
    static bool IsLandscape() { return Size().x >= Size().y; }
    // Raised at the start of a frame if the size, orientation or safe area has changed.
    static inline Event<> Changed;

    // The screen rotates by itself to any of these orientations, and at once to the first if the current one
    // isn't allowed. Desktop windows keep the shape the user gives them.
    static void Allow(std::vector<ScreenOrientation> orientations);
    static void AllowAll();

    // Rotates a simulated phone or tablet, as a person would. Returns false if that orientation isn't
    // allowed, and on desktops.
    static bool Turn(ScreenOrientation orientation);
};
