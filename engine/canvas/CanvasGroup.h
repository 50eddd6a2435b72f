// Fades its object and all below it, within the groups around.
#pragma once

#include "engine/draw/WorldOrder.h"

class CanvasGroup : public Component {
public:
    float alpha = 1;

    void Fields(Archive& archive) override;

private:
    void Compose(WorldOrder& world) override { world.Fade(alpha); }
};
