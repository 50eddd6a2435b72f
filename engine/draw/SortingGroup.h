// Draws an object and all below it as one, at a place of its own among the other things of the world.
#pragma once

#include "engine/draw/WorldOrder.h"

class SortingGroup : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Group(sortingLayer, order); }
};
