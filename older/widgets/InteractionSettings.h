// InteractionSettings: how buttons, fades and lists of the canvas move, the same everywhere:
// InteractionSettings::Config().bounceBackEase.
#pragma once

#include "engine/assets/DataAsset.h"
#include "engine/motion/Curve.h"

class InteractionConfigSO : public DataAsset {
public:
    // Each curve with its length in seconds.
    Curve easeInOut;
    float easeInOutLength = 0;
    Curve easeEmphasizedDecelerate;
    float easeEmphasizedDecelerateLength = 0;
    Curve easeEmphasizedAccelerate;
    float easeEmphasizedAccelerateLength = 0;
    Curve easeEmphasized;
    float easeEmphasizedLength = 0;
    Curve bounceBackEase; // of a button that is let go

    FIELDS(easeInOut, easeInOutLength, easeEmphasizedDecelerate, easeEmphasizedDecelerateLength,
           easeEmphasizedAccelerate, easeEmphasizedAccelerateLength, easeEmphasized, easeEmphasizedLength,
           bounceBackEase)
};

struct InteractionSettings {
    static const InteractionConfigSO& Config() {
        return *Resources::Load<InteractionConfigSO>("UI/InteractionConfig");
    }
};
