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

void BookInputManager::Created() {
    BookEvents::OnBookOpeningStarted.Add(*this, [this] { SetState(BookState::Moving); });
    BookEvents::OnBookOpened.Add(*this, [this] { SetState(BookState::Open); });
    BookEvents::OnBookClosingStarted.Add(*this, [this] { SetState(BookState::Moving); });
    BookEvents::OnBookClosed.Add(*this, [this] { SetState(BookState::Closed); });
    BookEvents::DialogOpened.Add(*this, [this] { SetDialogActive(true); });
    BookEvents::DialogClosed.Add(*this, [this] { SetDialogActive(false); });
}

void BookInputManager::SetState(BookState newState) {
    state = newState;
    IgnoreEarlierTouches();
}

void BookInputManager::SetDialogActive(bool on) {
    dialogActive = on;
    IgnoreEarlierTouches();
}

// Touches that began before a change, or within DebounceTime after it, were meant for the previous state.
void BookInputManager::IgnoreEarlierTouches() {
    lastChangeTime = Clock::Time();
    fingers.clear();
}

void BookInputManager::Frame() {
    const bool isSettled = Clock::Time() - lastChangeTime > DebounceTime;
    for (const Touch& touch : Input::Touches()) {
        const bool hasBegun = touch.phase == TouchPhase::Began;
        if (hasBegun && isSettled && !Input::IsOverUi(touch.position)) fingers.insert(touch.finger);
        if (!touch.IsOver()) continue;
        const bool wasOnBook = fingers.erase(touch.finger) > 0;
        if (wasOnBook) OnLifted(touch);
    }
}

static bool IsWithin(Vector2 point, Vector2 middle, Vector2 size) {
    return std::abs(point.x - middle.x) < size.x / 2 && std::abs(point.y - middle.y) < size.y / 2;
}

void BookInputManager::OnLifted(const Touch& touch) const {
    if (OpensBook(touch)) BookEvents::BookOnTableTapped();
    if (TapsText(touch)) BookEvents::TextboxTapped();
}

// Dragging the cover open counts, too. No thumb rests on a closed book, as it may on an open one.
bool BookInputManager::OpensBook(const Touch& touch) const {
    const bool canOpen = state == BookState::Closed && !dialogActive;
    if (!canOpen || touch.phase != TouchPhase::Ended) return false;
    const auto [width, height] = Screen::Size();
    const float side = BookTapHeightPercentage * height;
    return IsWithin(touch.downPosition, {width / 2, height / 2}, {side, side});
}

// A finger that moves may be following the words, so only a tap counts.
bool BookInputManager::TapsText(const Touch& touch) const {
    if (state != BookState::Open || !touch.IsTap()) return false;
    const auto [width, height] = Screen::Size();
    const Vector2 textSize{TextboxTapWidthPercentage * width, TextboxTapHeightPercentage * height};
    return IsWithin(touch.downPosition, {width / 4, height / 2}, textSize);
}
