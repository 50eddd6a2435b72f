#include "engine/base/Event.h"
#include "engine/scene/Object.h"

#include <typeinfo>

std::string Component::KindName() const {
    const std::string name = Replace(TypeName(typeid(*this)), "(anonymous namespace)::", "");
    return Replace(name, "::", ".");
}

static uint64_t lastSerial = 0;

Component::Component() : serial(++lastSerial) {}

void Component::SetEnabled(bool on) {
    if (enabled == on) return;
    enabled = on;
    if (!on) return Sleep();
    if (IsActive()) Guarded([&] { Prepared(); });
    Wake();
}

bool Component::IsObjectActive() const { return IsAlive() && object && object->IsActive(); }

bool Component::IsActive() const { return enabled && IsObjectActive(); }

void Component::Wake() {
    // Created runs even while the component itself is switched off.
    if (stage == Stage::New && IsObjectActive()) {
        stage = Stage::Created;
        Guarded([&] { Created(); });
    }
    const bool isAsleep = stage == Stage::Created || stage == Stage::Disabled;
    if (isAsleep && IsActive()) {
        stage = Stage::Enabled;
        BeginTurns();
        Guarded([&] { Enabled(); });
    }
}

void Component::Sleep() {
    if (stage != Stage::Enabled) return;
    stage = Stage::Disabled;
    EndTurns();
    Guarded([&] { Disabled(); });
}

void Component::Finish() {
    if (stage == Stage::New || stage == Stage::Destroyed) return; // Destroyed only follows Created
    stage = Stage::Destroyed;
    Guarded([&] { Destroyed(); });
}
