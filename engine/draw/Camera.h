// Shows a part of the world, on the screen or in a texture.
#pragma once

#include "engine/draw/Texture.h"
#include "engine/scene/Object.h"

class Painter;
class Renderer;
class WorldOrder;

class Camera : public Component {
public:
    static Ref<Camera> Main();                  // the first one that shows the screen; there may be none
    static std::vector<Ref<Camera>> OnScreen(); // each over those before

    float halfHeight = 5; // of its view, in world units
    int order = 0;        // higher ones draw over lower ones
    Color background = Color::Clear();
    std::vector<std::string> layers;       // whose objects it sees; all of them if there are none
    Ref<Object> only;                      // with all below it; everything if there is none
    std::shared_ptr<RenderTexture> target; // the screen if there is none

    Vector2 PixelSize() const;
    float Aspect() const { return PixelSize().x / PixelSize().y; }
    float UnitsPerPixel() const { return 2 * halfHeight / PixelSize().y; }
    bool Sees(const Renderer& renderer) const;
    bool Shows(const Object& object) const;

    // Screen points are pixels from the bottom left; in the view, 0 and 1 are its edges. The depth is the
    // distance from the camera.
    Vector3 ScreenToWorld(Vector2 screen, float depth = 0) const;
    Vector2 WorldToScreen(Vector3 world) const;
    Vector3 ViewToWorld(Vector2 view, float depth = 0) const {
        return ScreenToWorld(view * PixelSize(), depth);
    }
    Vector2 WorldToView(Vector3 world) const { return WorldToScreen(world) / PixelSize(); }
    Vector2 ScreenToView(Vector2 screen) const { return screen / PixelSize(); }

    void Fields(Archive& archive) override;

    static void DrawAll(Painter& painter, bool intoTextures); // called by Display

private:
    friend class Renderer;
    void Enabled() override;
    void Disabled() override;
    static std::vector<Camera*> InOrder(bool intoTextures);
    Affine ToScreen() const; // y downwards from the top left
    bool Sees(const Renderer& renderer, const Affine& toWorld) const;
    void Draw(Painter& painter, const Target& into, const WorldOrder& world) const;

    static inline std::vector<Camera*> active; // in the order in which they were made
};
