#include "engine/draw/Display.h"
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/base/MainLoop.h"
#include "engine/draw/Painter.h"

#include <map>
#include <optional>

namespace {

std::optional<Window> window;
std::optional<Painter> painter;
Vector2 sizeWithoutWindow{1024, 768};

std::multimap<DrawHook::Order, void (*)(Painter&)>& Hooks() {
    static std::multimap<DrawHook::Order, void (*)(Painter&)> hooks;
    return hooks;
}

const StepHook drawFrame(Step::Draw, [] {
    if (!window || Clock::IsStepped()) return;
    Display::Draw();
    window->Present();
});

} // namespace

DrawHook::DrawHook(Order order, void (*draw)(Painter&)) { Hooks().emplace(order, draw); }

void Display::Open(const std::string& title, Window::Kind kind, Vector2 size) {
    Close();
    window.emplace(title, kind, size);
    painter.emplace();
}

void Display::Close() {
    painter.reset();
    window.reset();
}

Vector2 Display::Size() { return window ? window->Size() : sizeWithoutWindow; }

void Display::Resize(Vector2 size) { window ? window->Resize(size) : void(sizeWithoutWindow = size); }

void Display::Draw() {
    Screen().Fill({0, 0, 0, 1});
    for (const auto& hook : Hooks()) Guarded([&] { hook.second(*painter); });
}

void Display::SavePicture(const std::filesystem::path& pngFile) {
    Draw();
    Screen().Save(pngFile);
}

Target Display::Screen() { return window.value().Screen(); }
