// UIBookCoreadIntro: explains who reads what in a book for two, using a spotlight on the child's text.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class UIBookCoreadIntro : public Script {
public:
    // Lights up an area around a point in the world. At the end, the owner gets
    // "PunctuationSpotlightDeactivatedMsg".
    void Init(Ref<Object> owner, Vector3 position, float height, float width, bool showGrownup);
    void SetSpotlightPositionAndSize(Vector3 position, float height, float width);
    bool IsOpen() const { return GetObject()->IsActive(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr Vector2 SpotlightPadding{150, 150};

    void OnCompleteButtonClicked();

    Ref<CanvasRect> overlay; // the spotlight
    Ref<Object> grownupTooltip, owner;
};
