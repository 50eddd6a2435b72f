// A surface over a picture that fingers rub away.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"

class ScratchCard : public Script, public PointerHandler {
public:
    Ref<SpriteRenderer> area; // where it can be touched; may be invisible, and moved and scaled at any time
    Ref<Camera> camera;       // that shows the area; the main one if there is none
    float fingerWidth = 0.2f; // as a share of the surface's height
    bool takesTouches = true; // that begin on its own object, or on no page at all

    void SetSurface(const Sprite& surface); // covers everything anew
    void Clear();

    // The rest of the surface, for an element to show.
    std::shared_ptr<RenderTexture> Texture() const { return texture; }

    // The share that is still covered: 1 is untouched, 0 all gone. It is told whenever it changes.
    float Covered() const;
    Event<float> CoveredChanged;

    void Fields(Archive& archive) override;

private:
    void Frame() override;
    void PointerDown(const WorldPointer& pointer) override;
    Vector2 PlaceOf(Vector2 world) const; // on the surface
    void Rub(Vector2 from, Vector2 to);

    std::shared_ptr<RenderTexture> texture;
    std::vector<bool> isRubbed; // of small squares, row by row from the lower left
    int columns = 0;
    struct Finger {
        std::optional<Vector2> place; // where it was on the surface; none: on a page
        std::optional<Vector2> rest;  // where on the screen it rests since before it could rub
    };
    std::map<int, Finger> fingers;
};
