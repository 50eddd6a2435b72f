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

// Only Close destroys these: if an error ends the program, static objects could outlive the graphics driver.
std::optional<Window>& window = *new std::optional<Window>;
std::optional<Painter>& painter = *new std::optional<Painter>;
Vector2 sizeWithoutWindow{1024, 768};
uint64_t shown = 0;   // the painter's number for the last frame
int framesAtRest = 0; // frames since the last change

std::multimap<DrawHook::Order, void (*)(Painter&)>& Hooks() {
    static std::multimap<DrawHook::Order, void (*)(Painter&)> hooks;
    return hooks;
}

const StepHook drawFrame(Step::Draw, [] {
    if (!window || Clock::IsStepped() || !window->IsOpen()) return;
    if (window->HasLostPicture()) Display::Invalidate();
    if (Display::Draw()) window->Present();
    // Some drivers don't wait for the screen to refresh, and none do if there's no new picture.
    static Pace pace;
    pace.Hold(window->RefreshRate());
});

} // namespace

DrawHook::DrawHook(Order order, void (*draw)(Painter&)) { Hooks().emplace(order, draw); }

void Display::Open(const std::string& title, Window::Kind kind, Vector2 size) {
    Close();
    Invalidate();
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
    Invalidate();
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
    // Checking whether the picture is at rest means recording it twice if it isn't. So this only checks once
    // it has been unchanged for longer than a frame of a film.
    static constexpr int LongestPause = 10; // in frames
    if (framesAtRest > LongestPause && painter->IsAtRest(Screen(), ground, shown, draw)) return false;
    const bool isNew = painter->Repaint(Screen(), ground, shown, draw);
    framesAtRest = isNew || framesAtRest > LongestPause ? 0 : framesAtRest + 1;
    return isNew;
}

void Display::Invalidate() {
    shown = 0;
    framesAtRest = 0;
}

int Display::DrawCalls() { return painter ? painter->DrawCalls() : 0; }

void Display::SavePicture(const std::filesystem::path& pngFile) {
    do {
        Picture::FinishAll();
        Invalidate(); // a window's contents are lost once presented
        Draw();
    } while (Picture::AreLoading());
    Screen().Save(pngFile);
}

Target Display::Screen() { return OwnWindow().Screen(); }
