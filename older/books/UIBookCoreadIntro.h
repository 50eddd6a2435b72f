// UIBookCoreadIntro: tells, with a light on the child's text, who reads what in a book that two read
// together.
#pragma once

#include "engine/canvas/CanvasRect.h"
#include "engine/scene/Script.h"

class UIBookCoreadIntro : public Script {
public:
    // Around a place of the world. At its end the owner hears "PunctuationSpotlightDeactivatedMsg".
    void Init(Ref<Object> owner, Vector3 position, float height, float width, bool showGrownup);
    void SetSpotlightPositionAndSize(Vector3 position, float height, float width);
    bool IsOpen() const { return GetObject()->IsActive(); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr Vector2 SpotlightPadding{150, 150};

    void OnCompleteButtonClicked();

    Ref<CanvasRect> overlay; // the light
    Ref<Object> grownupTooltip, owner;
};
