// KeyTaps: keys that tap something, as a finger could: Escape beside a sheet, Return on a page's main button.
//
//     <Button name="Continue" tapKey="Return"/>        <CanvasButton tapKey="Escape"/>
//
// A key that is pressed twice means the same thing twice: it taps nothing else at once.
#pragma once

#include "engine/input/PointerLayer.h"

#include <functional>
#include <optional>
#include <string_view>

class KeyTaps {
public:
    // Declared by each room whose things can be tapped: a place on the screen where a finger would tap what
    // has that key.
    using Find = std::optional<Vector2> (*)(std::string_view key);
    KeyTaps(PointerLayer::Order order, Find find);

    static constexpr int Finger = 16;      // with which keys tap; people have the numbers below
    static bool Tap(std::string_view key); // whether there is something to tap

    // Somewhere in a part of the screen, if there is such a place.
    static std::optional<Vector2> PlaceIn(const Rect& part, const std::function<bool(Vector2)>& isFree);
};
