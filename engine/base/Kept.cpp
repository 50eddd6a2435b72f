#include "engine/base/Event.h"

Kept::~Kept() {
    End();
    if (life) life->Unshare();
}

void Kept::End() {
    if (!std::exchange(alive, false)) return;
    if (life) life->alive = false;
    Guarded([this] { Ended(); }); // whoever lets go may be a destructor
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

void ThrowMissing(std::string_view type) { throw MissingError("There is no " + std::string(type) + " here"); }
