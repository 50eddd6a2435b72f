// Keys on pages: they tap elements, and Tab moves from field to field.
#pragma once

#include "engine/ui/Element.h"

#include <optional>

// Where on the screen a finger would tap the element itself, not something in it or on top of it.
std::optional<Vector2> FindTapPoint(const Ref<Element>& element);
