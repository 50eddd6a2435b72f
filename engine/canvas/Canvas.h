// A flat part of the world whose members lie over one another as they stand in the tree.
//
//     <Object name="Overlay">
//       <Canvas sortingLayer="UI"/>
//       <Object name="Confetti"><RawImage/></Object>
//     </Object>
#pragma once

#include "engine/draw/WorldOrder.h"

class Canvas : public Component {
public:
    SortingLayer sortingLayer = SortingLayer::Default; // of the whole canvas
    int order = 0;
    Vector2 size; // in its own units; 0 is as large as what the main camera sees

    Vector2 Size() const;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Group(sortingLayer, order, WorldOrder::Within::Tree); }
};
