// Steps for the device the app runs on.

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/Screen.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/store/DiskSpace.h"
#include "tools/play/Steps.h"

#include <SDL2/SDL_video.h>

#include <chrono>
#include <thread>

static SimulatedDevice& Simulated() {
    if (HasWindow()) throw PlayError("in a window the device is this machine");
    return SimulatedDevice::I();
}

static std::string Turn(App&, PlayWords& words) {
    if (!Screen::Turn(words.Choice<ScreenOrientation>("a direction")))
        throw PlayError("the app doesn't turn that way");
    RunFor(0.05);
    return "";
}

static std::string BecomeDesktop(App&, PlayWords&) {
    Simulated().isHandheld = false;
    return "";
}

static std::string SetEdges(App&, PlayWords& words) {
    auto& edges = Simulated().safeAreaInsets;
    for (float* edge : {&edges.top, &edges.right, &edges.bottom, &edges.left})
        *edge = float(words.Number("four lengths"));
    return "";
}

static std::string SetDensity(App&, PlayWords& words) {
    Simulated().dotsPerInch = float(words.Number("dots per inch"));
    return "";
}

static std::string SetLanguage(App&, PlayWords& words) {
    Simulated().locale = words.Word("a language");
    return "";
}

static std::string SetNetwork(App&, PlayWords& words) {
    Simulated().network = words.Choice<NetworkKind>("a kind of network");
    return "";
}

static std::string SetDisk(App&, PlayWords& words) {
    DiskSpace::simulatedSize = int64_t(words.Number("bytes"));
    return "";
}

static std::string SetKeyboard(App&, PlayWords& words) {
    Simulated().keyboardHeight = float(words.Number("a height"));
    return "";
}

static std::string OpenLink(App&, PlayWords& words) {
    Device::OpenLink(words.Word("an address"));
    RunFor(0.05);
    return "";
}

static std::string LeaveApp(App&, PlayWords& words) {
    MainLoop::FocusChanged(false);
    Clock::SetNow(Clock::Now() + std::chrono::seconds(int(words.Number("seconds"))));
    RunFor(0.1);
    MainLoop::FocusChanged(true);
    return "";
}

static SDL_Window* AppWindow() {
    if (!HasWindow()) throw PlayError("there is a window only with --window");
    return SDL_GL_GetCurrentWindow();
}

ENUM(WindowState, Normal, Maximized)

static std::string ChangeWindow(App&, PlayWords& words) {
    const bool wantsMaximized = words.Choice<WindowState>("a state") == WindowState::Maximized;
    SDL_Window* window = AppWindow();
    const auto tryToChange = [&] { // asks the desktop again in each frame until the window has changed
        const bool isMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
        if (isMaximized == wantsMaximized) return true;
        if (isMaximized)
            SDL_RestoreWindow(window);
        else
            SDL_MaximizeWindow(window);
        return false;
    };
    WaitUntil(tryToChange, "the desktop doesn't do it");
    RunFor(0.1); // lets the window update its size
    return "";
}

// Lets the app run until its window is back, but no longer than this. While the window is minimized, the
// app's clock stands still, so the system's clock measures the time.
static void RunWhilePaused(std::chrono::duration<double> maxLength) {
    using namespace std::chrono;
    const auto end = steady_clock::now() + maxLength;
    while (Clock::IsPaused() && steady_clock::now() < end) {
        MainLoop::RunFrame();
        std::this_thread::sleep_for(20ms);
    }
}

static std::string MinimizeWindow(App&, PlayWords& words) {
    const std::chrono::duration<double> length(words.Number("seconds"));
    SDL_Window* window = AppWindow();
    SDL_MinimizeWindow(window);
    WaitUntil([] { return Clock::IsPaused(); }, "the desktop doesn't do it");
    RunWhilePaused(length);
    SDL_RestoreWindow(window);
    RunWhilePaused(std::chrono::seconds(10)); // returns as soon as the window is back
    if (Clock::IsPaused()) throw PlayError("the desktop doesn't bring the window back");
    return "";
}

static const PlaySteps steps{
    {"leave-app", "SECONDS - leaves the app for that long, and comes back", &LeaveApp},
    {"turn", "DIRECTION - turns the device: Portrait, LandscapeLeft, ...", &Turn},
    {"desktop", "- makes the screen a window on a desktop, which can't be turned", &BecomeDesktop},
    {"window", "STATE - with --window: makes the window Normal or Maximized", &ChangeWindow},
    {"minimize", "SECONDS - with --window: minimizes the window for that long", &MinimizeWindow},
    {"edges", "TOP RIGHT BOTTOM LEFT - pixels lost to cameras and corners, when held upright", &SetEdges},
    {"density", "DPI - dots per inch of the screen", &SetDensity},
    {"language", "LOCALE - the language of the device, such as tr_TR", &SetLanguage},
    {"network", "KIND - None, MobileData or LocalNetwork", &SetNetwork},
    {"disk", "BYTES - how much the app can store on the device; 0: as much as on this machine", &SetDisk},
    {"keyboard", "HEIGHT - the height of the open keyboard in pixels", &SetKeyboard},
    {"link", "ADDRESS - opens a link that leads into the app", &OpenLink},
};
