#include "engine/scene/Object.h"

#include <unordered_map>

static std::unordered_map<std::string, ComponentKinds::Maker>& Makers() {
    static std::unordered_map<std::string, ComponentKinds::Maker> makers;
    return makers;
}

ComponentKinds::ComponentKinds(const char* name, Maker maker) { Makers().emplace(name, maker); }

Held<Component> ComponentKinds::New(const std::string& name) {
    auto found = Makers().find(name);
    return found == Makers().end() ? nullptr : found->second();
}

static uint64_t lastSerial = 0;

Component::Component() : serial(++lastSerial) {}

void Component::SetEnabled(bool on) {
    if (std::exchange(enabled, on) == on) return;
    if (on)
        Wake();
    else
        Sleep();
}

bool Component::IsActive() const { return enabled && IsAlive() && object && object->IsActive(); }
