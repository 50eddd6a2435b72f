// BookInputManager: reports when a finger taps or drags the closed book, or taps the text of the open one.
// Touches on UI elements are ignored here.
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
    bool dialogActive = false; // a dialog covers the closed book
    double lastChange = 0;
    std::set<int> fingers; // fingers on the book that may still tap it
};
