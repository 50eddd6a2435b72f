// Canvas: a flat area of the world, or an overlay on the whole screen, whose parts are drawn in tree order.
// It holds pages built from the scene's objects, including sprites, letters, colliders and particles.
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
    // A nested canvas is drawn at its place in the tree, unless it has its own order, which lifts it out of
    // the outer canvas and its masks.
    SortingLayer sortingLayer = SortingLayer::Default;
    int order = 0;
    bool hasOwnOrder = false;
    bool takesPointers = true; // if false, its parts can't be touched

    // With a reference size, it fills the screen, which counts as this wide (match 0), this high (match 1) or
    // in between. Without one, it's sized by its CanvasRect, in the world.
    Vector2 referenceSize;
    float match = 0;
    bool fits = false; // if true, match is ignored, and all of the reference size fits on the screen

    Ref<Camera> camera; // the camera showing it; null for the main one
    Ref<Camera> ViewCamera() const;

    Vector2 Size() const;      // in its own units
    float ScaleFactor() const; // screen pixels per unit
    Rect PixelRect() const;    // on the screen, from the lower left
    Ref<Canvas> Root() const;  // the outermost canvas around it, or itself

    // The pixels covered by any object on a canvas, as seen by the camera.
    static Rect PixelRectOf(const Object& object, const Camera& camera);

    // False if the object isn't on a canvas, is masked at this point, or a canvas, group or scroll view keeps
    // touches from it.
    static bool CanBeTouched(const Object& object, Vector2 worldPoint);

    void Fields(Archive& archive) override;

private:
    void Prepared() override;
    void Enabled() override;
    void Disabled() override;
    void Compose(WorldOrder& world) override;
    bool HidesWhileOff() const override { return true; }
    bool FillsScreen() const;
    Vector2 ScreenSize() const; // in pixels; if its camera draws to a texture, the size of that
    void FitToScreen();         // resizes the canvas and places it in front of its camera
    void PlaceInFrontOf(const Camera& viewCamera, float pixelsPerUnit);
    static void FitAllToScreen();
    static const class StepHook fitAllToScreen;

    static inline std::vector<Canvas*> active;
};
