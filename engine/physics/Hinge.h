// Hinge: hangs its object's Body from a fixed point in the world, so that it swings. If a script moves the
// object, the point moves with it.
#pragma once

#include "engine/scene/Object.h"

class Hinge : public Component {
public:
    Vector2 anchor; // the point, in object space

    void Fields(Archive& archive) override { EACH_FIELD(archive, anchor); }

private:
    friend class World;
    void Enabled() override { active.push_back(this); }
    void Disabled() override { std::erase(active, this); }

    static inline std::vector<Hinge*> active;
};
