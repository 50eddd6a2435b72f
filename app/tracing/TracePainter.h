// TracePainter: shows as much of a letter's picture as a brush has gone over.
#pragma once

#include "app/tracing/TraceBrushRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

#include <optional>

class TracePainter : public Script {
public:
    MEMBER_ENUM(Quality, High = 1, Medium = 2, Low = 4) // pixels of the picture for one of its mask

    Quality RenderTextureQuality = Quality::High;
    Ref<SpriteRenderer> TraceObject; // the picture; hidden until the painter is active
    Ref<Object> BrushObject;         // whoever traces moves it
    Sprite BrushTexture;             // what it leaves where it goes. It may change at any time, as its scale
    Vector2 BrushScale{1, 1};
    std::shared_ptr<Material> BrushShader, MaskShader;

    // Paint shows from the next frame on.
    void Activate(); // with nothing painted
    void Clear() { isCleared = true; }
    void Fill();
    void AddToRenderQueue(const std::vector<Vector2>& positions); // a line through the world
    bool UpdateOnce = false;                                      // paints where the brush is

    // While it can't draw, lines wait.
    bool CanDraw() const { return canDraw; }
    void SetCanDraw(bool can);
    // Whether it paints wherever the brush is moved, also without lines.
    bool CanFillByPositions() const { return canFillByPositions; }
    void SetCanFillByPositions(bool can);

    Vector2 GetDrawPosition(Vector2 position) const; // of the world in pixels of the picture
    Vector2 BrushBoundsSize() const;                 // in the world
    Vector2 BrushExtraBounds{2.25f, 2.25f};          // so much larger it is for fingers

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void LateFrame() override;
    void Init();
    void PaintBrush();
    Rect PictureBounds() const;  // in the space of its object
    Vector2 PictureSize() const; // in pixels

    std::optional<TraceBrushRenderer> renderer; // once it has been active
    bool canDraw = true, canFillByPositions = false, isCleared = false;
    std::vector<std::vector<Vector2>> renderPositionsQueue;
    std::optional<Vector2> drawPosition; // where the brush was in the last frame
};
