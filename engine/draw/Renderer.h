// Renderer: draws an object in the world.
#pragma once

#include "engine/base/MainLoop.h"
#include "engine/scene/Object.h"

class Painter;

// From back to front.
ENUM(SortingLayer, Background, Default, Midground, Character, Foreground, UI)

class Renderer : public Component {
public:
    // Within a layer, higher orders cover lower ones; within an order, nearer objects cover farther ones.
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;
    Color color = Color::White();
    bool insideMask = false;  // visible only inside its group's SpriteMasks
    bool outsideMask = false; // visible only outside those masks or, without any, outside its CanvasMask

    Rect Bounds() const;                           // in the world
    static Rect BoundsBelow(const Object& object); // of the object and everything below it
    bool IsSeen() const;                           // whether any camera can see it

    void Fields(Archive& archive) override;

protected:
    // Both use the renderer's own space, which is its object's but with y down, as in Painter.
    virtual Rect OwnBounds() const = 0;
    virtual void Draw(Painter& painter) = 0;
    Affine ToWorld() const;
    virtual void Advance(float) {} // called every frame with the frame's length in seconds
    // Only for parts of pages, such as CanvasImage. Other objects are touched at their colliders.
    virtual bool IsTouchedAt(Vector2 /*worldPoint*/) const { return false; }

    void Enabled() override;
    void Disabled() override;

private:
    friend class Camera;
    friend class WorldHits;
    void Compose(WorldOrder& order) override;
    static void AdvanceAll();
    static const StepHook advance;

    static inline std::vector<Renderer*> active;
};
