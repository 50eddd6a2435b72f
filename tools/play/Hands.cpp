#include "tools/play/Hands.h"

#include "tools/play/Steps.h"

#include <SDL2/SDL.h>

static Uint32 WindowId() { return SDL_GetWindowID(SDL_GL_GetCurrentWindow()); }

// Desktop coordinates aren't always in pixels.
static SDL_Point OnDesktop(Vector2 position) {
    int width = 0, height = 0;
    SDL_GetWindowSize(SDL_GL_GetCurrentWindow(), &width, &height);
    const Vector2 share = position / Display::Size();
    return {int(share.x * float(width)), int(share.y * float(height))};
}

static Uint32 TouchEvent(PointerPhase phase) {
    if (phase == PointerPhase::Down) return SDL_FINGERDOWN;
    if (phase == PointerPhase::Up) return SDL_FINGERUP;
    return SDL_FINGERMOTION;
}

static void TouchScreen(int finger, PointerPhase phase, Vector2 position) {
    if (phase == PointerPhase::Gone) return; // a lifted finger is gone anyway
    const Vector2 share = position / Display::Size();
    SDL_Event event{.tfinger = {.type = TouchEvent(phase), .fingerId = finger, .x = share.x, .y = share.y}};
    SDL_PushEvent(&event);
}

void Hands::Point(int finger, PointerPhase phase, Vector2 position) {
    if (!HasWindow()) return Input::AddFingerEvent(finger, phase, Flipped(position));
    if (finger != 0) return TouchScreen(finger, phase, position); // finger 0 is the mouse
    const SDL_Point at = OnDesktop(position);
    SDL_Event event{};
    event.motion = {.type = SDL_MOUSEMOTION, .windowID = WindowId(), .x = at.x, .y = at.y};
    SDL_PushEvent(&event);
    if (phase != PointerPhase::Down && phase != PointerPhase::Up) return;
    const bool isDown = phase == PointerPhase::Down;
    event.button = {.type = isDown ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP,
                    .windowID = WindowId(),
                    .button = SDL_BUTTON_LEFT,
                    .state = isDown,
                    .x = at.x,
                    .y = at.y};
    SDL_PushEvent(&event);
}

void Hands::TurnWheel(Vector2 position, Vector2 notches) {
    if (!HasWindow()) return Input::TurnWheel(Flipped(position), notches);
    const SDL_Point at = OnDesktop(position);
    SDL_Event event{.wheel = {.type = SDL_MOUSEWHEEL,
                              .windowID = WindowId(),
                              .x = int(notches.x),
                              .y = -int(notches.y), // for SDL, up is positive
                              .preciseX = notches.x,
                              .preciseY = -notches.y,
                              .mouseX = at.x,
                              .mouseY = at.y}};
    SDL_PushEvent(&event);
}

// Presses a key, types its text if it has one, and releases it.
static void Stroke(const Key& key, const std::string& text = "") {
    const SDL_Keycode code = SDL_GetKeyFromName(key.name.c_str());
    const int modifiers = (key.shift ? KMOD_LSHIFT : 0) | (key.control ? KMOD_LCTRL : 0);
    SDL_Event event{
        .key = {.type = SDL_KEYDOWN,
                .windowID = WindowId(),
                .state = SDL_PRESSED,
                .keysym = {.scancode = SDL_GetScancodeFromKey(code), .sym = code, .mod = Uint16(modifiers)}}};
    SDL_PushEvent(&event);
    if (!text.empty()) {
        SDL_Event input{.text = {.type = SDL_TEXTINPUT, .windowID = WindowId()}};
        text.copy(input.text.text, sizeof input.text.text - 1);
        SDL_PushEvent(&input);
    }
    event.key.type = SDL_KEYUP;
    event.key.state = SDL_RELEASED;
    SDL_PushEvent(&event);
}

void Hands::Press(const Key& key) {
    if (!HasWindow()) return Input::Press(key);
    if (SDL_GetKeyFromName(key.name.c_str()) == SDLK_UNKNOWN)
        throw PlayError("no keyboard has a key '" + key.name + "'");
    Stroke(key);
}

void Hands::Type(const std::string& text) {
    if (!HasWindow()) return Input::Type(text);
    size_t begin = 0;
    while (begin < text.size()) {
        size_t end = begin + 1;
        while (end < text.size() && (text[end] & 0xc0) == 0x80) ++end; // the remaining bytes of a character
        const std::string letter = text.substr(begin, end - begin);
        Stroke(/*key*/ {.name = letter}, /*text*/ letter);
        begin = end;
    }
}
