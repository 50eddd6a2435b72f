#include "engine/draw/Display.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

#include <SDL2/SDL_video.h>
#include <chrono>
#include <cstdint>
#include <map>
#include <optional>
#include <thread>

namespace {

// Only Close destroys these. If the display goes away, the program exits at once, and destroying them then
// would wait for that display for ever.
std::optional<Window>& window = *new std::optional<Window>;
std::optional<Painter>& painter = *new std::optional<Painter>;
Vector2 sizeWithoutWindow{1024, 768};
uint64_t shown = 0; // the painter's number for the last picture

std::multimap<DrawHook::Order, void (*)(Painter&)>& Hooks() {
    static std::multimap<DrawHook::Order, void (*)(Painter&)> hooks;
    return hooks;
}

// A new picture waits until the screen has shown the one before. Where there is none the next frame takes as
// long, or the app would work for frames that nobody can see.
void WaitForScreen() {
    using namespace std::chrono;
    static steady_clock::time_point last;
    SDL_DisplayMode mode;
    const bool isKnown = SDL_GetCurrentDisplayMode(0, &mode) == 0 && mode.refresh_rate > 0;
    std::this_thread::sleep_until(last + microseconds(1'000'000 / (isKnown ? mode.refresh_rate : 60)));
    last = steady_clock::now();
}

const StepHook drawFrame(Step::Draw, [] {
    if (!window || Clock::IsStepped()) return;
    if (window->HasLostPicture()) Display::Forget();
    Display::Draw() ? window->Present() : WaitForScreen();
});

} // namespace

DrawHook::DrawHook(Order order, void (*draw)(Painter&)) { Hooks().emplace(order, draw); }

void Display::Open(const std::string& title, Window::Kind kind, Vector2 size) {
    Close();
    Forget();
    window.emplace(title, kind, size);
    painter.emplace();
}

void Display::Close() {
    painter.reset();
    window.reset();
}

void Display::SetIcon(const std::filesystem::path& pngFile) { window.value().SetIcon(pngFile); }

Vector2 Display::Size() { return window ? window->Size() : sizeWithoutWindow; }

void Display::Resize(Vector2 size) {
    Forget();
    window ? window->Resize(size) : void(sizeWithoutWindow = size);
}

bool Display::Draw() {
    auto run = [](DrawHook::Order from, DrawHook::Order to) {
        for (auto hook = Hooks().lower_bound(from); hook != Hooks().upper_bound(to); ++hook)
            Guarded([&] { hook->second(*painter); });
    };
    run(DrawHook::Textures, DrawHook::Textures);
    RenderTexture::FinishAll();
    return painter->Repaint(Screen(), {0, 0, 0, 1}, shown, [&] { run(DrawHook::World, DrawHook::Pages); });
}

void Display::Forget() { shown = 0; }

int Display::DrawCalls() { return painter ? painter->DrawCalls() : 0; }

void Display::SavePicture(const std::filesystem::path& pngFile) {
    do {
        Picture::FinishAll();
        Forget(); // a window's own picture is gone once it was presented
        Draw();
    } while (Picture::AreLoading());
    Screen().Save(pngFile);
}

Target Display::Screen() { return window.value().Screen(); }
