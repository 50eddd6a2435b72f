// CanvasGroup: fades its object and everything below it, or makes them ignore touches. Controls decide how
// they look when disabled.
#pragma once

#include "engine/draw/WorldOrder.h"

class CanvasGroup : public Component {
public:
    float alpha = 1;          // multiplied by outer groups' alpha
    bool interactable = true; // if false, disables controls below
    bool blocksHits = true;   // if false, touches pass through

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Fade(alpha); }
};
