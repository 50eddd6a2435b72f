// TracePainter: reveals the parts of a letter's picture that a brush has passed over.
#pragma once

#include "app/tracing/TraceBrushRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Script.h"

#include <optional>

class TracePainter : public Script {
public:
    MEMBER_ENUM(Quality, High = 1, Medium = 2, Low = 4) // pixels of the picture per pixel of its mask

    Quality RenderTextureQuality = Quality::High;
    Ref<SpriteRenderer> TraceObject; // the picture; hidden until the painter is active
    Ref<Object> BrushObject;         // moved by whatever traces the letter
    Sprite BrushTexture;             // the mark it leaves; this and the brush's scale may change at any time
    Vector2 BrushScale{1, 1};
    std::shared_ptr<Material> BrushShader, MaskShader;

    // Painting and clearing take effect in LateFrame, but Fill reveals the whole picture right away.
    void Activate(); // starts with nothing painted
    void Clear() { isCleared = true; }
    void Fill();
    void AddToRenderQueue(const std::vector<Vector2>& positions); // a line, in world coordinates
    bool UpdateOnce = false; // if set, the brush paints once more, even if it hasn't moved

    // While drawing is off, lines stay in the queue.
    bool CanDraw() const { return canDraw; }
    void SetCanDraw(bool on);
    // Usually, only the lines in the queue are painted. With this on, the brush also paints wherever it goes.
    bool CanFillByPositions() const { return canFillByPositions; }
    void SetCanFillByPositions(bool on);

    Vector2 GetDrawPosition(Vector2 position) const; // from world coordinates to picture pixels
    Vector2 BrushBoundsSize() const;                 // in world units
    Vector2 BrushExtraBounds{2.25f, 2.25f};          // added to BrushBoundsSize for fingers

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void LateFrame() override;
    void Init();
    void PaintBrush();
    Rect PictureBounds() const;  // in its object's coordinates
    Vector2 PictureSize() const; // in pixels

    std::optional<TraceBrushRenderer> renderer; // created when first activated
    bool canDraw = true, canFillByPositions = false, isCleared = false;
    std::vector<std::vector<Vector2>> renderPositionsQueue; // lines to paint, in picture pixels
    std::optional<Vector2> drawPosition;                    // where the brush was in the last frame
};
