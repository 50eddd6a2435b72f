// Canvas: a flat part of the world whose members lie over one another as they stand in the tree, or a sheet
// over the whole screen. Pages that are put together among the scene's objects stand on it, with sprites,
// letters, colliders and particles between their parts.
//
//     <Object name="Lesson">
//         <Canvas referenceSize="1920 1080" match="0.5"/>
//         <Object name="Title"><CanvasText text="Lesson 7"/></Object>
//     </Object>
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/draw/WorldOrder.h"

class Camera;

class Canvas : public Component {
public:
    // A canvas within another one has its place in the tree, unless it has an order of its own: this lifts it
    // out of the other one, and out of the masks there.
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;
    bool hasOwnOrder = false;
    bool takesPointers = true; // off: none of its parts is touched

    // With a reference size it fills the screen: as many units as fit by its width (match 0), its height (1)
    // or something between. Without one it has the size of its CanvasRect, in the world.
    Vector2 referenceSize;
    float match = 0;
    bool fits = false; // on: it is never smaller than its reference size, and match doesn't count

    Ref<Camera> camera; // that shows it; the main one if there is none
    Ref<Camera> SeenBy() const;

    Vector2 Size() const;      // in its own units
    float ScaleFactor() const; // screen pixels of one unit
    Rect PixelRect() const;    // on the screen, from the lower left
    Ref<Canvas> Root() const;  // the outermost canvas around it, or itself

    // The same of anything on a canvas that the camera shows.
    static Rect PixelRectOf(const Object& object, const Camera& camera);

    // Whether canvases, groups and masks around an object let fingers through to it.
    static bool Reaches(const Object& object, Vector2 worldPoint);

    void Fields(Archive& archive) override;

private:
    void Prepared() override;
    void Enabled() override;
    void Disabled() override;
    void Compose(WorldOrder& world) override;
    bool HidesWhileOff() const override { return true; }
    bool FillsScreen() const;
    Vector2 ScreenSize() const; // or its camera's texture's, in pixels
    void Follow(); // the screen and the camera
    static void FollowAll();
    static const class StepHook follow;

    static inline std::vector<Canvas*> active;
};
