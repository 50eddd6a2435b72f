#include "engine/draw/SortingGroup.h"

COMPONENT(SortingGroup)

void SortingGroup::Fields(Archive& archive) {
    archive("sortingLayer", sortingLayer);
    archive("order", order);
}
