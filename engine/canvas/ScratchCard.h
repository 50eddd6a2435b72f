// A scratch-off surface that covers a picture.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"

class ScratchCard : public Script, public PointerHandler {
public:
    Ref<SpriteRenderer> area; // where it can be touched; may be invisible, and can move or scale anytime
    Ref<Camera> camera;       // the camera showing the area; null for the main one
    float fingerWidth = 0.2f; // as a fraction of surface height
    bool takesTouches = true; // if they start on its own object or outside all pages

    void SetSurface(const Sprite& surface); // covers everything again
    void Clear();

    // The remaining surface, for an element to show.
    std::shared_ptr<RenderTexture> Texture() const { return texture; }

    // The fraction still covered: 1 is untouched, 0 is all gone. CoveredChanged reports each change.
    float Covered() const;
    Event<float> CoveredChanged;

    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void PointerDown(const WorldPointer& pointer) override;
    Vector2 PlaceOf(Vector2 world) const; // on the surface
    void Rub(Vector2 from, Vector2 to);

    std::shared_ptr<RenderTexture> texture;
    std::vector<bool> isRubbed; // one per square, row by row from the lower left
    int columns = 0;
    struct Finger {
        std::optional<Vector2> place; // last spot on the surface; none if on a page
        std::optional<Vector2> rest;  // where on the screen it has rested since before it could rub
    };
    std::map<int, Finger> fingers;
};
