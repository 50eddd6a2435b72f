#include "engine/base/Event.h"
#include "engine/scene/Object.h"

#include <typeinfo>

std::string Component::KindName() const {
    return Replace(Replace(TypeName(typeid(*this)), "(anonymous namespace)::", ""), "::", ".");
}

static uint64_t lastSerial = 0;

Component::Component() : serial(++lastSerial) {}

void Component::SetEnabled(bool on) {
    if (std::exchange(enabled, on) == on) return;
    if (!on) return Sleep();
    if (IsActive()) Guarded([&] { Prepared(); });
    Wake();
}

bool Component::IsActive() const { return enabled && IsAlive() && object && object->IsActive(); }

void Component::Wake() {
    if (stage == Stage::New && IsAlive() && object && object->IsActive()) {
        stage = Stage::Created;
        Guarded([&] { Created(); });
    }
    if (stage != Stage::New && stage != Stage::Enabled && IsActive()) {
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
    if (stage == Stage::New || stage == Stage::Destroyed) return;
    stage = Stage::Destroyed;
    Guarded([&] { Destroyed(); });
}
