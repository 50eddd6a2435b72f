// DestroyAfterLifetime: takes its object away after a time.
#pragma once

#include "engine/scene/Script.h"

class DestroyAfterLifetime : public Script {
public:
    void Fields(Archive& archive) override { archive("lifetime", lifetime); }

private:
    void Started() override { GetObject()->DestroyAfter(lifetime); }
    float lifetime = 0; // in seconds
};
