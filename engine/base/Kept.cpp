#include "engine/base/Event.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

Kept::~Kept() {
    End();
    if (aliveFlag) aliveFlag->RemoveRef();
}

void Kept::End() {
    if (!isAlive) return;
    isAlive = false;
    if (aliveFlag) aliveFlag->isAlive = false;
    Guarded([this] { Ended(); }); // catches errors, since the last Held calls End from its destructor
}

void Kept::RemoveHolder() {
    --holders;
    if (holders == 0) End();
    RemoveUse();
}

void Kept::RemoveUse() {
    --uses;
    if (uses == 0) delete this;
}

AliveFlag* AliveFlag::FindOrCreate(const Kept* object) {
    if (!object) return nullptr;
    if (!object->aliveFlag) {
        object->aliveFlag = new AliveFlag;            // deletes itself when nothing refers to it anymore
        object->aliveFlag->isAlive = object->isAlive; // the object's life may already have ended
    }
    return object->aliveFlag;
}

void ThrowMissing(std::string_view type) {
    const std::string hint = hintForMissing ? hintForMissing() : "";
    throw MissingError("There is no " + std::string(type) + " here" + hint);
}

std::string TypeName(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : type.name();
}
