// PagePlayer: what the players of films and of slide shows share. Each has a number that its page knows, and
// hears only what is meant for it.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Script.h"

class PagePlayer : public Script {
public:
    void SetManagerId(int id) { managerId = id; }

protected:
    // Handles an event that names this player, while it is switched on.
    template <class... A>
    void Heed(Event<int, A...>& event, std::type_identity_t<std::function<void(A...)>> handler) {
        event.Add(*this, [this, handler = std::move(handler)](int id, A... arguments) {
            if (id == managerId && IsActive()) handler(arguments...);
        });
    }

    int managerId = 0;
};
