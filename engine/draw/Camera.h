// Shows part of the world, on the screen or in a texture.
#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"

class Painter;
class Renderer;
class WorldOrder;

class Camera : public Component {
public:
    static Ref<Camera> Main();                  // the oldest one that draws to the screen, if any
    static std::vector<Ref<Camera>> OnScreen(); // in drawing order

    float halfHeight = 5; // half its view's height, in world units
    int order = 0;        // cameras with a higher order draw on top of the others
    Color background = Color::Clear();
    std::vector<std::string> layers; // the layers it shows; all if empty
    Ref<Object> onlyObject;          // if set, the camera shows only this object and everything below it
    std::shared_ptr<RenderTexture> target; // draws to the screen if null

    Vector2 PixelSize() const;
    float Aspect() const { return PixelSize().x / PixelSize().y; }
    float UnitsPerPixel() const { return 2 * halfHeight / PixelSize().y; }
    bool Sees(const Renderer& renderer) const; // whether it's in view and its object is shown
    bool Shows(const Object& object) const;    // as chosen by `layers` and `onlyObject`, even if out of view

    // Screen points are in pixels from the bottom left; view points go from 0 to 1 across the view. Depth is
    // the distance from the camera.
    Vector3 ScreenToWorld(Vector2 screen, float depth = 0) const;
    Vector2 WorldToScreen(Vector3 world) const;
    Vector3 ViewToWorld(Vector2 view, float depth = 0) const {
        return ScreenToWorld(view * PixelSize(), depth);
    }
    Vector2 WorldToView(Vector3 world) const { return WorldToScreen(world) / PixelSize(); }
    Vector2 ScreenToView(Vector2 screen) const { return screen / PixelSize(); }

    void Fields(Archive& archive) override;

    enum class Output { Screen, Texture };
    static void DrawAll(Painter& painter, Output output); // called by Display

private:
    friend class Renderer;
    void Enabled() override;
    void Disabled() override;
    static std::vector<Camera*> InOrder(Output output);
    Affine ToScreen() const; // maps world points to pixels from the top left, with y down
    bool Sees(const Renderer& renderer, const Affine& toWorld) const;
    void Draw(Painter& painter, const Target& into, const std::shared_ptr<const WorldOrder>& world) const;
    void DrawWorld(Painter& painter, const Target& into, const WorldOrder& world) const;

    static inline std::vector<Camera*> active; // in creation order
};
