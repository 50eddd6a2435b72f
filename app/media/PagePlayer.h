// PagePlayer: the base for film and slide show players. Each has an id that its page knows, and only handles
// events with that id.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Script.h"

class PagePlayer : public Script {
public:
    void SetManagerId(int id) { managerId = id; }

protected:
    // Handles an event for this player's id while the player is active.
    template <class... A>
    void On(Event<int, A...>& event, std::type_identity_t<std::function<void(A...)>> handler) {
        event.Add(*this, [this, handler = std::move(handler)](int id, A... arguments) {
            if (id == managerId && IsActive()) handler(arguments...);
        });
    }

    int managerId = 0;
};
