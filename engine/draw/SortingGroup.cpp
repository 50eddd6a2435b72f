#include "engine/draw/SortingGroup.h"

COMPONENT(SortingGroup)

void SortingGroup::Fields(Archive& archive) { EACH_FIELD(archive, sortingLayer, order); }
