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
uint64_t lastDigest = 0; // of the last frame, from Painter::Repaint
int framesAtRest = 0;    // frames since the last change

std::multimap<DrawHook::Order, void (*)(Painter&)>& Hooks() {
    static std::multimap<DrawHook::Order, void (*)(Painter&)> hooks;
    return hooks;
}

void RunHooks(DrawHook::Order order) {
    const auto [first, end] = Hooks().equal_range(order);
    for (auto hook = first; hook != end; ++hook) Guarded([&] { hook->second(*painter); });
}

const StepHook drawFrame(Step::Draw, [] {
    if (!window || Clock::IsStepped() || !window->IsOpen()) return;
    if (window->TakeRedrawRequest()) Display::Invalidate();
    if (Display::Draw()) window->Present();
    // Present waits for the screen to refresh, but not with all drivers, and it's only called for a new
    // picture. If it hasn't waited, `pace` does.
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

Window& Display::GetWindow() { return window.value(); }

Vector2 Display::Size() { return window ? window->Size() : sizeWithoutWindow; }

void Display::Resize(Vector2 size) {
    Invalidate();
    if (window)
        window->Resize(size);
    else
        sizeWithoutWindow = size;
}

bool Display::Draw() {
    RunHooks(DrawHook::Textures);
    RenderTexture::FinishAll();
    const auto draw = [] {
        RunHooks(DrawHook::World);
        RunHooks(DrawHook::Pages);
    };
    static constexpr Color background{0, 0, 0, 1};
    // Checking first only saves time while the picture rests. A film changes it every few frames, so the
    // first check waits until the picture has rested for longer than that.
    static constexpr int MaxFilmFrameLength = 10; // in frames of the screen
    const bool checksFirst = framesAtRest > MaxFilmFrameLength;
    if (checksFirst && painter->IsUnchanged(Screen(), background, lastDigest, draw)) return false;
    const bool isNew = painter->Repaint(Screen(), background, lastDigest, draw);
    // IsUnchanged can see a change where there's none: if it reuses some pages, others may get different
    // textures for their layers. That could waste a check in every frame, so the next one has to wait again.
    const bool wasCheckWasted = checksFirst && !isNew;
    if (isNew || wasCheckWasted)
        framesAtRest = 0;
    else
        framesAtRest++;
    return isNew;
}

void Display::Invalidate() {
    lastDigest = 0;
    framesAtRest = 0;
}

int Display::DrawCalls() { return painter ? painter->DrawCalls() : 0; }

void Display::SavePicture(const std::filesystem::path& pngFile) {
    do {
        Picture::FinishAll();
        Invalidate(); // a window's contents are lost once presented
        Draw();
    } while (Picture::AreLoading()); // Draw may have shown further pictures, which have only started to load
    Screen().Save(pngFile);
}

Target Display::Screen() { return GetWindow().Screen(); }
