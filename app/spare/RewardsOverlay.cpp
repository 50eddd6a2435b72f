// RewardsOverlay: while enabled, covers a canvas with the view of a camera for sparks and confetti.

#include "app/qvui/ParticleFullscreenCameraHelper.h"
#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class RewardsOverlay : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, rtSource, overlayImage); }

private:
    void Enabled() override;
    void Disabled() override { overlayImage->SetEnabled(false); }

    Ref<ParticleFullscreenCameraHelper> rtSource;
    Ref<CanvasImage> overlayImage;
};
COMPONENT(RewardsOverlay)

void RewardsOverlay::Enabled() {
    overlayImage->sprite = Sprite(rtSource->GetRenderTexture(/*forceNewTexture*/ true));
    overlayImage->SetEnabled(true);
}
