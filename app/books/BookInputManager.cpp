#include "app/books/BookInputManager.h"

#include "app/qvui/events/BookEvents.h"
#include "engine/base/Clock.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"

COMPONENT(BookInputManager)

// Fractions of the screen size.
static constexpr float TextboxTapHeightPercentage = 0.4f, TextboxTapWidthPercentage = 0.45f,
                       BookTapHeightPercentage = 0.6f;
static constexpr double DebounceTime = 0.1; // in seconds

// Drops touches from before a change or within DebounceTime after it. They were meant for the previous state.
void BookInputManager::Change(auto& part, auto newValue) {
    part = newValue;
    lastChange = Clock::Time();
    fingers.clear();
}

void BookInputManager::Created() {
    BookEvents::OnBookOpeningStarted.Add(*this, [this] { Change(state, BookState::Moving); });
    BookEvents::OnBookOpened.Add(*this, [this] { Change(state, BookState::Open); });
    BookEvents::OnBookClosingStarted.Add(*this, [this] { Change(state, BookState::Moving); });
    BookEvents::OnBookClosed.Add(*this, [this] { Change(state, BookState::Closed); });
    BookEvents::DialogOpened.Add(*this, [this] { Change(dialogActive, true); });
    BookEvents::DialogClosed.Add(*this, [this] { Change(dialogActive, false); });
}

void BookInputManager::Frame() {
    const bool isSettled = Clock::Time() - lastChange > DebounceTime;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == TouchPhase::Began && isSettled && !Input::IsOverUi(touch.position))
            fingers.insert(touch.finger);
        if (touch.IsOver() && fingers.erase(touch.finger)) OnLifted(touch);
    }
}

static bool IsWithin(Vector2 point, Vector2 middle, Vector2 size) {
    return std::abs(point.x - middle.x) < size.x / 2 && std::abs(point.y - middle.y) < size.y / 2;
}

// A child can also drag the cover open, since no thumb rests there. On the text, only taps count, since her
// finger may be following the words.
void BookInputManager::OnLifted(const Touch& touch) const {
    const auto [width, height] = Screen::Size();
    if (state == BookState::Closed && !dialogActive && touch.phase == TouchPhase::Ended) {
        const float side = BookTapHeightPercentage * height;
        if (IsWithin(touch.from, {width / 2, height / 2}, {side, side})) BookEvents::BookOnTableTapped();
    }
    if (state == BookState::Open && touch.IsTap() &&
        IsWithin(touch.from, {width / 4, height / 2},
                 {TextboxTapWidthPercentage * width, TextboxTapHeightPercentage * height}))
        BookEvents::TextboxTapped();
}
