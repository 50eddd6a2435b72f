// Draws an object and everything below it together, at one place in the world's drawing order.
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
