#include "engine/draw/Window.h"
#include "engine/draw/ActiveWindow.h"
#include "engine/draw/PngReader.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h> // needs the types from the header above
#include <SDL2/SDL.h>
#include <algorithm>
#include <csignal>
#include <fmt/format.h>
#include <optional>
#include <stdexcept>
#include <utility>

namespace {

constexpr Vector2 TabletSize{1024, 768};
// The share of the desktop's width or height that certainly leaves enough space for a window's title bar and
// borders. Their exact size is unknown until the desktop has drawn them.
constexpr float ShareWithoutFrame = 0.95f;

bool IsOffscreen() { return SDL_GetCurrentVideoDriver() == std::string_view("offscreen"); }

// The screen with the window's center, or the first one if SDL doesn't know.
int ScreenIndexOf(SDL_Window* window) { return std::max(SDL_GetWindowDisplayIndex(window), 0); }

// The space that the desktop leaves for windows on the window's own screen.
std::optional<SDL_Rect> DesktopAround(SDL_Window* window) {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(ScreenIndexOf(window), &desktop) != 0) return {};
    return desktop;
}

void StartVideo(bool isHeadless) {
    SDL_ResetHint(SDL_HINT_VIDEODRIVER); // an earlier headless window may have set it
    // SDL turns Ctrl+C into an event. Headless runs don't read events, so they need the signal itself.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, isHeadless ? "1" : "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that activates the window counts too
    if (isHeadless) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    const bool hasStarted = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    // If there's no display, SDL may open an invisible window instead of failing.
    if (!hasStarted || IsOffscreen() != isHeadless) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw std::runtime_error("There is no screen to open a window on.");
    }
}

} // namespace

Window::Window(const std::string& title, Kind kind, Vector2 size) {
    const bool isHeadless = kind == Kind::Headless;
    StartVideo(isHeadless);
    CreateWithGraphics(title);
    // Some drivers only offer windows that convert linear colors to sRGB. The app's colors are already sRGB,
    // so they'd become too light.
    if (SDL_GL_ExtensionSupported("GL_EXT_sRGB_write_control")) glDisable(GL_FRAMEBUFFER_SRGB_EXT);
    if (size.x <= 0) size = DefaultSize();
    if (isHeadless) {
        Resize(size);
    } else {
        FitOnDesktop(size);
        SDL_SetWindowMinimumSize(window, 400, 300);
        SDL_GL_SetSwapInterval(1);
    }
    normalSize = SizeOnDesktop();
    SDL_AddEventWatch(&Watch, this);
}

void Window::CreateWithGraphics(const std::string& title) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);

    auto flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              int(TabletSize.x), int(TabletSize.y), Uint32(flags));
    if (window) context = SDL_GL_CreateContext(window);
    if (!context) {
        auto reason = fmt::format("The window needs a graphics driver with OpenGL ES 3: {}.", SDL_GetError());
        Close();
        throw std::runtime_error(reason);
    }
}

Window::~Window() { Close(); }

void Window::Close() {
    SDL_DelEventWatch(&Watch, this);
    picture.reset();
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Only notes what has happened to the window. The input code reads the same events from SDL's queue.
int Window::Watch(void* window, SDL_Event* event) {
    Window& self = *static_cast<Window*>(window);
    if (event->type != SDL_WINDOWEVENT) return 0;
    switch (event->window.event) {
    case SDL_WINDOWEVENT_EXPOSED:
    case SDL_WINDOWEVENT_RESTORED:
        self.needsRedraw = true;
        break;
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        self.needsRedraw = true;
        if (!self.IsMaximized()) self.normalSize = self.SizeOnDesktop();
        break;
    }
    return 0;
}

Vector2 Window::Size() const {
    if (picture) return picture->Size();
    int width, height;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {float(width), float(height)};
}

void Window::Resize(Vector2 size) {
    // Without a display, a window's surface can't be resized. So a texture of the right size replaces it.
    if (IsOffscreen()) {
        picture =
            std::make_unique<RenderTexture>(int(size.x), int(size.y), RenderTexture::Format::ColorAndDepth);
        Screen().Fill({0, 0, 0, 1});
    } else {
        FitOnDesktop(size / Density());
    }
}

Vector2 Window::DefaultSize() const {
    static constexpr float ShareOfDesktop = 0.9f;
    if (IsOffscreen()) return TabletSize;
    const auto desktop = DesktopAround(window);
    if (!desktop) return TabletSize;
    const float scale = std::min(float(desktop->w) / TabletSize.x, float(desktop->h) / TabletSize.y);
    return TabletSize * ShareOfDesktop * scale;
}

// Shrinks the size if necessary, and centers the window.
void Window::FitOnDesktop(Vector2 size) {
    if (const auto desktop = DesktopAround(window)) {
        const float maxWidth = float(desktop->w), maxHeight = ShareWithoutFrame * float(desktop->h);
        size *= std::min({1.f, maxWidth / size.x, maxHeight / size.y});
        const int left = desktop->x + (desktop->w - int(size.x)) / 2;
        const int top = desktop->y + (desktop->h - int(size.y)) / 2;
        SDL_SetWindowPosition(window, left, top);
    }
    SDL_SetWindowSize(window, int(size.x), int(size.y));
}

// Some desktops resize a window before reporting it as maximized, never report full screen, and don't report
// a minimized window as maximized. So this checks the size too.
bool Window::IsMaximized() const {
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) return true;
    const auto desktop = DesktopAround(window);
    if (!desktop) return false;
    const Vector2 size = SizeOnDesktop();
    const bool fillsWidth = size.x > ShareWithoutFrame * float(desktop->w);
    const bool fillsHeight = size.y > ShareWithoutFrame * float(desktop->h);
    return fillsWidth && fillsHeight;
}

void Window::Maximize() { SDL_MaximizeWindow(window); }

void Window::BringToFront() {
    Activate(window);
    if (!IsOpen()) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

void Window::ShowError(const std::string& title, const std::string& sentence) {
    // SDL turns these signals into events, which the message box doesn't read, so Ctrl+C would do nothing.
    for (int signal : {SIGINT, SIGTERM}) std::signal(signal, SIG_DFL);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), sentence.c_str(), nullptr);
}

void Window::SetIcon(const std::filesystem::path& pngFile) {
    PngReader reader(pngFile);
    std::vector<uint8_t> pixels = reader.TakePixels();
    const int width = int(reader.Size().x), height = int(reader.Size().y);
    SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4,
                                                           SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

Vector2 Window::SizeOnDesktop() const {
    int width, height;
    SDL_GetWindowSize(window, &width, &height);
    return {float(width), float(height)};
}

float Window::Density() const {
    const float width = SizeOnDesktop().x;
    return width > 0 ? Size().x / width : 1;
}

Target Window::Screen() const {
    if (picture) return picture->AsTarget();
    return {0, int(Size().x), int(Size().y)};
}

bool Window::IsOpen() const { return !(SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED); }

int Window::RefreshRate() const {
    SDL_DisplayMode mode;
    const bool hasMode = SDL_GetCurrentDisplayMode(ScreenIndexOf(window), &mode) == 0;
    const bool isKnown = hasMode && mode.refresh_rate > 0;
    return isKnown ? mode.refresh_rate : 60;
}

bool Window::TakeRedrawRequest() { return std::exchange(needsRedraw, false); }

void Window::Present() {
    if (!picture) SDL_GL_SwapWindow(window);
}
