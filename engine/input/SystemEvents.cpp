// System events while someone uses the app: fingers, the mouse, keys, and changes to the window.

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Device.h"
#include "engine/draw/Display.h"
#include "engine/input/Input.h"
#include "engine/input/KeyTaps.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <optional>

namespace {

// The system's finger numbers are large; ours are small and reused. 0 is for the mouse, so that a hand on the
// trackpad doesn't move what a finger on the screen is holding.
std::array<std::optional<SDL_FingerID>, KeyTaps::Finger> fingers;

std::optional<int> FindNumber(std::optional<SDL_FingerID> finger) {
    const auto found = std::find(fingers.begin() + 1, fingers.end(), finger);
    if (found == fingers.end()) return std::nullopt;
    return int(found - fingers.begin());
}

// Returns nothing if all numbers are taken.
std::optional<int> AssignNumber(SDL_FingerID finger) {
    std::optional<int> number = FindNumber(finger);
    if (!number) number = FindNumber(std::nullopt); // a free one
    if (number) fingers[size_t(*number)] = finger;
    return number;
}

void Handle(const SDL_TouchFingerEvent& event) {
    const bool isNew = event.type == SDL_FINGERDOWN;
    const std::optional<int> finger = isNew ? AssignNumber(event.fingerId) : FindNumber(event.fingerId);
    if (!finger) return;
    const Vector2 size = Display::Size();
    const Vector2 position{event.x * size.x, (1 - event.y) * size.y};
    if (event.type == SDL_FINGERDOWN) return Input::AddFingerEvent(*finger, PointerPhase::Down, position);
    if (event.type == SDL_FINGERMOTION) return Input::AddFingerEvent(*finger, PointerPhase::Move, position);
    Input::AddFingerEvent(*finger, PointerPhase::Up, position);
    Input::AddFingerEvent(*finger, PointerPhase::Gone, position);
    fingers[size_t(*finger)].reset();
}

// Converts a position in a window, from its top left, to device pixels from the bottom left.
Vector2 ToPixels(Uint32 windowId, int x, int y) {
    int width = 1, height = 1;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    const Vector2 windowSize{float(width), float(height)};
    return Vector2{float(x), float(height - y)} * Display::Size() / windowSize;
}

// --- Returning to the app ---

int64_t lastAwake = Clock::UnixSeconds(); // when the app last ran
bool wasOffline = false;                  // when the focus was last reported

// Tells the app that someone is using it again, so that it fetches progress from other devices. After sleep,
// there's often no network yet. NoticeWakeUp then reports the focus again once there is.
void ReportFocus() {
    lastAwake = Clock::UnixSeconds();
    wasOffline = Device::I().Network() == NetworkKind::None;
    MainLoop::FocusChanged(true);
}

// Reports the focus again after the computer has slept, and when the network is back. Nothing tells the app
// about sleep, but it can see that the clock has jumped forward.
void NoticeWakeUp() {
    static constexpr int64_t MinSleep = 60; // in seconds
    const int64_t now = Clock::UnixSeconds();
    if (now == lastAwake) return; // checks once a second
    const bool hasSlept = now - lastAwake >= MinSleep;
    lastAwake = now;
    const bool isNetworkBack = wasOffline && Device::I().Network() != NetworkKind::None;
    const bool isOtherAppInUse = !SDL_GetKeyboardFocus(); // SDL will report when this app is back in use
    if (isOtherAppInUse) return;
    // No loss of focus is reported first: that would end the line that a child may already be tracing again.
    if (hasSlept || isNetworkBack) ReportFocus();
}

// --- Left mouse button ---

bool isPressed = false;
// If the window disappears while the button is held, e.g. when switching workspaces, SDL never sees the
// button's release, and ignores the next press. Until SDL catches up, the mouse itself is polled.
bool hasMissedRelease = false;

bool IsReallyPressed() { return SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK; }

void Press(Vector2 position) {
    isPressed = true;
    Input::AddFingerEvent(Input::Mouse, PointerPhase::Down, position);
}

void Release(Vector2 position) {
    if (hasMissedRelease && !isPressed) Press(position); // SDL has ignored this press
    isPressed = false;
    hasMissedRelease = false;
    Input::AddFingerEvent(Input::Mouse, PointerPhase::Up, position);
}

void NoticeMissedMouseRelease() {
    if (!isPressed || IsReallyPressed()) return;
    isPressed = false;
    hasMissedRelease = true;
    Input::AddFingerEvent(Input::Mouse, PointerPhase::Cancel, Input::MousePosition());
}

void NoticeMissedMousePress() {
    if (!hasMissedRelease || isPressed) return;
    // While a finger is on the screen, the system says that the mouse button is pressed, too.
    const bool isTouched = std::ranges::any_of(fingers, &std::optional<SDL_FingerID>::has_value);
    if (!isTouched && IsReallyPressed()) Press(Input::MousePosition());
}

void Handle(const SDL_MouseButtonEvent& event) {
    if (event.button != SDL_BUTTON_LEFT) return;
    const Vector2 position = ToPixels(event.windowID, event.x, event.y);
    if (event.type == SDL_MOUSEBUTTONDOWN)
        Press(position);
    else
        Release(position);
}

void Handle(const SDL_KeyboardEvent& event) {
    const SDL_Keysym& key = event.keysym;
    Input::Press({.name = SDL_GetKeyName(key.sym == SDLK_KP_ENTER ? SDLK_RETURN : key.sym),
                  .shift = (key.mod & KMOD_SHIFT) != 0,
                  .control = (key.mod & KMOD_CTRL) != 0,
                  .isHeld = event.repeat != 0});
}

void Handle(const SDL_WindowEvent& event) {
    switch (event.event) {
    case SDL_WINDOWEVENT_SHOWN:
        NoticeMissedMouseRelease();
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        NoticeMissedMouseRelease();
        ReportFocus();
        break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        MainLoop::FocusChanged(false);
        break;
    case SDL_WINDOWEVENT_LEAVE:
        Input::AddFingerEvent(Input::Mouse, PointerPhase::Gone, Input::MousePosition());
        break;
    }
}

void Handle(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT:
        return MainLoop::Quit();
    case SDL_WINDOWEVENT:
        return Handle(event.window);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        return Handle(event.tfinger);
    case SDL_MOUSEMOTION:
        return Input::AddFingerEvent(Input::Mouse, PointerPhase::Move,
                                     ToPixels(event.motion.windowID, event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        return Handle(event.button);
    case SDL_MOUSEWHEEL:
        return Input::TurnWheel(ToPixels(event.wheel.windowID, event.wheel.mouseX, event.wheel.mouseY),
                                {event.wheel.preciseX, -event.wheel.preciseY});
    case SDL_KEYDOWN:
        return Handle(event.key);
    case SDL_TEXTINPUT:
        return Input::Type(event.text.text);
    case SDL_DROPTEXT: // a link dragged into the window
        Device::OpenLink(event.drop.file);
        return SDL_free(event.drop.file);
    }
}

// Checks the window itself, since any of several events may bring it back.
void NoticeBackground() {
    const bool isInBackground = !Display::GetWindow().IsOpen();
    if (isInBackground != Clock::IsPaused()) MainLoop::BackgroundEntered(isInBackground);
}

const StepHook listen(Step::Window, [] {
    // While the clock is stepped, tests and `play` pass their events directly to Input.
    if (Clock::IsStepped() || !SDL_WasInit(SDL_INIT_VIDEO)) return;
    // Keeps SDL from also reporting each touch as a mouse click.
    static bool isFirstFrame = true;
    if (isFirstFrame) SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    isFirstFrame = false;

    SDL_Event event;
    while (SDL_PollEvent(&event)) Guarded([&] { Handle(event); });
    NoticeMissedMousePress();
    NoticeWakeUp();
    NoticeBackground();
});

} // namespace

bool Input::HasTouchScreen() { return Clock::IsStepped() || SDL_GetNumTouchDevices() > 0; }
