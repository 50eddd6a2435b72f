// FamilyEyes: what a family sees that lives around: whether the map is free, what could be touched, and
// whether the app is as it should be.
#pragma once

#include "engine/base/Vector.h"

#include <string>
#include <vector>

namespace FamilyEyes {

// Fails with the first sentence that doesn't hold. They hold only while all rests.
void Look();
std::string FindError(); // that the app has logged since it was last asked for, or ""
// Nobody else plays from now on, until somebody comes where another child can be chosen. "" asks no more.
void ExpectPlayer(const std::string& childsId);

bool IsOnMap();
bool IsHome(); // nothing is open over the map, and no shelf beside it
bool CanReach(const std::string& thing);

struct Touchable {
    std::string name;
    Vector2 middle;
    bool isInList = false; // such as the cards of a shelf
};
std::vector<Touchable> FindTouchables();

} // namespace FamilyEyes
