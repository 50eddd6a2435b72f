// Keys on pages: they tap elements, and Tab moves from field to field.
#pragma once

#include "engine/ui/Element.h"

#include <optional>

// Where on the screen a finger would tap the element itself. A button can also be tapped on its contents.
std::optional<Vector2> FindTapPoint(const Ref<Element>& element);
