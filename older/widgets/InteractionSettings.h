// InteractionSettings: shared animation settings for buttons, fades and lists on canvases:
// InteractionSettings::Config().bounceBackEase.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/motion/Curve.h"

class InteractionConfigSO : public DataAsset {
public:
    // Each curve but the last comes with its length in seconds.
    Curve easeInOut;
    float easeInOutLength = 0;
    Curve easeEmphasizedDecelerate;
    float easeEmphasizedDecelerateLength = 0;
    Curve easeEmphasizedAccelerate;
    float easeEmphasizedAccelerateLength = 0;
    Curve easeEmphasized;
    float easeEmphasizedLength = 0;
    Curve bounceBackEase; // when a button is released

    FIELDS(easeInOut, easeInOutLength, easeEmphasizedDecelerate, easeEmphasizedDecelerateLength,
           easeEmphasizedAccelerate, easeEmphasizedAccelerateLength, easeEmphasized, easeEmphasizedLength,
           bounceBackEase)
};

struct InteractionSettings {
    static const InteractionConfigSO& Config() {
        return *Resources::Load<InteractionConfigSO>("UI/InteractionConfig");
    }
};
