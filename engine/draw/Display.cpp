#include "engine/draw/Display.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Pace.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"

#include <cstdint>
#include <map>
#include <optional>

namespace {

// Only Close destroys these: if an error ends the program, static objects may outlive the graphics driver.
std::optional<Window>& window = *new std::optional<Window>;
std::optional<Painter>& painter = *new std::optional<Painter>;
Vector2 sizeWithoutWindow{1024, 768};
uint64_t shown = 0;   // the painter's number for the last frame
int framesAtRest = 0; // for which it has stayed

std::multimap<DrawHook::Order, void (*)(Painter&)>& Hooks() {
    static std::multimap<DrawHook::Order, void (*)(Painter&)> hooks;
    return hooks;
}

const StepHook drawFrame(Step::Draw, [] {
    if (!window || Clock::IsStepped() || !window->IsOpen()) return;
    if (window->HasLostPicture()) Display::Forget();
    if (Display::Draw()) window->Present();
    // A driver may not wait for the screen, and has nothing to wait for where no picture is new.
    static Pace pace;
    pace.Hold(window->ScreenRate());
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

Window& Display::OwnWindow() { return window.value(); }

Vector2 Display::Size() { return window ? window->Size() : sizeWithoutWindow; }

void Display::Resize(Vector2 size) {
    Forget();
    if (window)
        window->Resize(size);
    else
        sizeWithoutWindow = size;
}

bool Display::Draw() {
    auto run = [](DrawHook::Order from, DrawHook::Order to) {
        for (auto hook = Hooks().lower_bound(from); hook != Hooks().upper_bound(to); ++hook)
            Guarded([&] { hook->second(*painter); });
    };
    run(DrawHook::Textures, DrawHook::Textures);
    RenderTexture::FinishAll();
    const auto draw = [&] { run(DrawHook::World, DrawHook::Pages); };
    static constexpr Color ground{0, 0, 0, 1};
    // A picture that is asked whether it rests, and doesn't, is recorded twice. So it is asked only once it
    // has stayed for longer than the pictures of a film do.
    static constexpr int LongestPause = 10; // in frames
    if (framesAtRest > LongestPause && painter->IsAtRest(Screen(), ground, shown, draw)) return false;
    const bool isNew = painter->Repaint(Screen(), ground, shown, draw);
    framesAtRest = isNew || framesAtRest > LongestPause ? 0 : framesAtRest + 1;
    return isNew;
}

void Display::Forget() {
    shown = 0;
    framesAtRest = 0;
}

int Display::DrawCalls() { return painter ? painter->DrawCalls() : 0; }

void Display::SavePicture(const std::filesystem::path& pngFile) {
    do {
        Picture::FinishAll();
        Forget(); // a window's own picture is gone once it was presented
        Draw();
    } while (Picture::AreLoading());
    Screen().Save(pngFile);
}

Target Display::Screen() { return OwnWindow().Screen(); }
