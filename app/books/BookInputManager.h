// BookInputManager: whether a finger taps or pulls the closed book, or taps the text of the open one. What
// lies on an element of the interface is for that element alone.
#pragma once

#include "engine/scene/Script.h"

#include <set>

struct Touch;

class BookInputManager : public Script {
private:
    enum class BookState { Closed, Open, Moving };

    void Created() override;
    void Frame() override;
    void Change(auto& part, auto newValue);
    void OnLifted(const Touch& touch) const;

    BookState state = BookState::Closed;
    bool dialogActive = false; // a dialog lies over the closed book
    double lastChange = 0;
    std::set<int> fingers; // that came down on it, and may tap
};
