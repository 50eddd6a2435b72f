// CanvasGroup: fades its object and all below it, and switches them off for fingers. Widgets show that they
// are off by themselves.
#pragma once

#include "engine/draw/WorldOrder.h"

class CanvasGroup : public Component {
public:
    float alpha = 1;          // within the groups around
    bool interactable = true; // off: controls below it do nothing
    bool blocksHits = true;   // off: fingers reach what lies behind

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Fade(alpha); }
};
