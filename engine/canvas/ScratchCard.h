// A scratch-off surface that covers a picture.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/input/PointerHandler.h"
#include "engine/scene/Script.h"

struct Touch;

class ScratchCard : public Script, public PointerHandler {
public:
    Ref<SpriteRenderer> area; // where it can be touched; may be invisible, and can move or scale anytime
    Ref<Camera> camera;       // the camera showing the area; null for the main one
    float fingerWidth = 0.2f; // as a fraction of surface height
    bool takesTouches = true; // if they start on its own object or outside all pages

    void SetSurface(const Sprite& surface); // covers everything again
    void UncoverAll();                      // rubs everything away

    // The remaining surface, for an element to show.
    std::shared_ptr<RenderTexture> Texture() const { return texture; }

    // The fraction still covered: 1 is untouched, 0 is all gone. CoveredChanged passes it whenever some of the
    // surface has been rubbed away.
    float CoveredShare() const;
    Event<float> CoveredChanged;

    void Fields(Archive& archive) override;

private:
    struct Finger {
        std::optional<Vector2> lastPoint; // on the surface; none if it went down on another part of the UI
        // Where it rests on the screen, if it was there before it could rub and hasn't moved since.
        std::optional<Vector2> restingPoint;
    };

    void Frame() override;
    void PointerDown(const WorldPointer& pointer) override;
    void FollowTouch(const Touch& touch, Vector2 point);
    void UpdateRestingPoint(Finger& finger, Vector2 screenPoint) const;
    // Points on the surface are fractions of it, from {0, 0} at the lower left to {1, 1} at the upper right.
    Vector2 ToSurface(Vector2 worldPoint) const;
    void Rub(Vector2 from, Vector2 to);
    void MarkRubbedSquares(Vector2 from, Vector2 to, float radius); // in texture pixels

    std::shared_ptr<RenderTexture> texture;
    std::vector<bool> isRubbed; // one per square, row by row from the lower left
    int columns = 0;
    std::map<int, Finger> fingers;
};
