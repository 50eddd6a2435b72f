// Keys on pages: they tap elements, and Tab leads from field to field.
#pragma once

#include "engine/ui/Element.h"

#include <optional>

// Where on the screen a finger would tap the element itself, rather than what lies in it or over it.
std::optional<Vector2> PlaceToTap(const Ref<Element>& element);
