// Renderer: draws an object in the world.
#pragma once

#include "engine/base/MainLoop.h"
#include "engine/scene/Object.h"

class Painter;

// From the back to the front.
ENUM(SortingLayer, Background, Default, Midground, Character, Foreground, UI)

class Renderer : public Component {
public:
    // Higher orders lie over lower ones of the same layer; of equal ones the nearer does.
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;
    Color color = Color::White();
    bool insideMask = false;  // shows only where a SpriteMask of its group does
    bool outsideMask = false; // shows only where that doesn't, or else where the CanvasMask around doesn't

    Rect Bounds() const; // in the world
    static Rect BoundsBelow(const Object& object);
    bool IsSeen() const; // whether it lies in the view of any camera

    void Fields(Archive& archive) override;

protected:
    // Both are in the renderer's own space: its object's, but with y downwards, as painters have it.
    virtual Rect OwnBounds() const = 0;
    virtual void Draw(Painter& painter) = 0;
    Affine ToWorld() const;
    virtual void Advance(float) {} // by the seconds of each frame
    virtual bool IsTouchedAt(Vector2 /*worldPoint*/) const { return false; } // for parts of pages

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
