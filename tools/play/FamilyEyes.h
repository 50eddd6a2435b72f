// FamilyEyes: what the family in LivingFamily.cpp sees: whether the map is free, what can be touched, and
// whether everything is as it should be.
#pragma once

#include "engine/base/Vector.h"

#include <string>
#include <vector>

namespace FamilyEyes {

// Fails with the first statement about the app that isn't true. Call this only while nothing moves.
void CheckStatements();
std::string FindError(); // logged by the app since the last call, or ""
// From now on, this child must remain the current one until somebody reaches a page where another can be
// chosen. "" allows any child.
void ExpectPlayer(const std::string& childsId);

bool IsOnMap();
bool IsHome(); // nothing covers the map, and no shelf is open next to it
bool CanReach(const std::string& name);

struct Touchable {
    std::string name; // of an element: its text in quotes, or its name if it has no text
    Vector2 middle;
    bool isInList = false; // such as the cards on a shelf
};
std::vector<Touchable> FindTouchables();

} // namespace FamilyEyes
