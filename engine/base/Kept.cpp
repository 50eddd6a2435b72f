#include "engine/base/Event.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

Kept::~Kept() {
    End();
    if (life) life->Unshare();
}

void Kept::End() {
    if (!std::exchange(alive, false)) return;
    if (life) life->alive = false;
    Guarded([this] { Ended(); }); // may be called by a destructor
}

void Kept::LetGo() {
    if (--holders == 0) End();
    Unuse();
}

void Kept::Unuse() {
    if (--uses == 0) delete this;
}

Life* Life::Of(const Kept* object) {
    if (!object) return nullptr;
    Kept* kept = const_cast<Kept*>(object);
    if (!kept->life) {
        kept->life = new Life;
        kept->life->alive = kept->alive;
    }
    return kept->life;
}

void ThrowMissing(std::string_view type) {
    throw MissingError("There is no " + std::string(type) + " here" + (hintForMissing ? hintForMissing() : ""));
}

std::string TypeName(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), &std::free);
    return name ? name.get() : type.name();
}
