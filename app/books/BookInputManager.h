// BookInputManager: raises BookEvents::BookOnTableTapped when a finger taps or drags the closed book, and
// TextboxTapped when it taps the text of the open one. Touches on UI elements are ignored here.
#pragma once

#include "engine/scene/Script.h"

#include <set>

struct Touch;

class BookInputManager : public Script {
private:
    enum class BookState { Closed, Open, Moving };

    void Created() override;
    void Frame() override;
    void SetState(BookState newState);
    void SetDialogActive(bool on);
    void IgnoreEarlierTouches();
    void OnLifted(const Touch& touch) const;
    bool OpensBook(const Touch& touch) const;
    bool TapsText(const Touch& touch) const;

    BookState state = BookState::Closed;
    bool dialogActive = false; // a dialog covers the closed book
    double lastChangeTime = 0; // of the state or the dialog
    std::set<int> fingers;     // fingers on the book that may still tap it
};
