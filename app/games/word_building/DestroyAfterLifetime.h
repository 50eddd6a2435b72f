// DestroyAfterLifetime: destroys its object after a while.
#pragma once

#include "engine/scene/Script.h"

class DestroyAfterLifetime : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, lifetime); }

private:
    void Started() override { GetObject()->DestroyAfter(lifetime); }
    float lifetime = 0; // in seconds
};
