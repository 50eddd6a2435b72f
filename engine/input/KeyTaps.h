// KeyTaps: keys that work like a tap: Escape taps outside a sheet, Return taps a page's main button.
//
//     <Button name="Continue" tapKey="Return"/>        <CanvasButton tapKey="Escape"/>
//
// If a key is pressed twice quickly, the second press never taps anything new.
#pragma once

#include "engine/input/PointerLayer.h"

#include <functional>
#include <optional>
#include <string_view>

class KeyTaps {
public:
    // Declared for each kind of thing that can have a key, such as CanvasButton. Finds a point on the screen
    // where a finger would tap whatever has this key.
    using Find = std::optional<Vector2> (*)(std::string_view key);
    KeyTaps(PointerLayer::Order order, Find find);

    static constexpr int Finger = 16;      // the finger used by keys; real ones have lower numbers
    static bool Tap(std::string_view key); // false if there's nothing to tap

    // A free point in this part of the screen, if there is one.
    static std::optional<Vector2> FindFreePoint(const Rect& part, const std::function<bool(Vector2)>& isFree);
};
