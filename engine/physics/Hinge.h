// Hinge: hangs the Body on its object from a fixed point of the world, so that it swings. Where the object is
// moved by a script, the point moves along.
#pragma once

#include "engine/scene/Object.h"

class Hinge : public Component {
public:
    Vector2 anchor; // the point, in the object's space

    void Fields(Archive& archive) override { EACH_FIELD(archive, anchor); }

private:
    friend class World;
    void Enabled() override { active.push_back(this); }
    void Disabled() override { std::erase(active, this); }

    static inline std::vector<Hinge*> active;
};
