// Steps about the device that the app runs on.

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/PretendedDevice.h"
#include "engine/device/Screen.h"
#include "engine/store/DiskSpace.h"
#include "tools/play/Steps.h"

#include <SDL2/SDL_video.h>

#include <chrono>
#include <thread>

static PretendedDevice& Pretended() {
    if (!Clock::IsStepped()) throw PlayError("in a window the device is this machine");
    return PretendedDevice::I();
}

static std::string Turn(App&, PlayWords& words) {
    if (!Screen::Turn(words.Choice<ScreenOrientation>("a direction")))
        throw PlayError("the app does not follow there");
    RunFor(0.05);
    return "";
}

static std::string BecomeDesktop(App&, PlayWords&) {
    Pretended().isHandheld = false;
    return "";
}

static std::string SetEdges(App&, PlayWords& words) {
    auto& edges = Pretended().unsafeEdges;
    for (float* edge : {&edges.top, &edges.right, &edges.bottom, &edges.left})
        *edge = float(words.Number("four lengths"));
    return "";
}

static std::string SetDensity(App&, PlayWords& words) {
    Pretended().dotsPerInch = float(words.Number("dots per inch"));
    return "";
}

static std::string SetLanguage(App&, PlayWords& words) {
    Pretended().locale = words.Word("a language");
    return "";
}

static std::string SetNetwork(App&, PlayWords& words) {
    Pretended().network = words.Choice<NetworkKind>("a kind of network");
    return "";
}

static std::string SetDisk(App&, PlayWords& words) {
    DiskSpace::pretended = int64_t(words.Number("bytes"));
    return "";
}

static std::string SetKeyboard(App&, PlayWords& words) {
    Pretended().keyboardHeight = float(words.Number("a height"));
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

ENUM(WindowState, Normal, Maximised)

static std::string ChangeWindow(App&, PlayWords& words) {
    const auto state = words.Choice<WindowState>("a state");
    if (Clock::IsStepped()) throw PlayError("there is a window only with --window");
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const bool isWanted = state == WindowState::Maximised;
    WaitUntil(
        [&] {
            const bool isMaximised = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
            if (isMaximised != isWanted) isWanted ? SDL_MaximizeWindow(window) : SDL_RestoreWindow(window);
            return isMaximised == isWanted;
        },
        "the desktop doesn't do so");
    RunFor(0.1); // the window learns its size
    return "";
}

// The app's clock rests while its window is minimised, so this asks the system's.
static void RunWhileResting(std::chrono::duration<double> most) {
    using namespace std::chrono;
    for (const auto end = steady_clock::now() + most; Clock::IsResting() && steady_clock::now() < end;) {
        MainLoop::RunFrame();
        std::this_thread::sleep_for(20ms);
    }
}

static std::string MinimiseWindow(App&, PlayWords& words) {
    const std::chrono::duration<double> length(words.Number("seconds"));
    if (Clock::IsStepped()) throw PlayError("there is a window only with --window");
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    SDL_MinimizeWindow(window);
    WaitUntil([] { return Clock::IsResting(); }, "the desktop doesn't do so");
    RunWhileResting(length);
    SDL_RestoreWindow(window);
    RunWhileResting(std::chrono::seconds(10));
    if (Clock::IsResting()) throw PlayError("the desktop doesn't bring the window back");
    return "";
}

static const PlaySteps steps{
    {"leave-app", "SECONDS - leaves the app for so long, and comes back", &LeaveApp},
    {"turn", "DIRECTION - turns the device: Portrait, LandscapeLeft, ...", &Turn},
    {"desktop", "- the screen is a window on a desktop, which nobody turns", &BecomeDesktop},
    {"window", "STATE - has the desktop show the window of --window as Normal or Maximised", &ChangeWindow},
    {"minimise", "SECONDS - minimises the window of --window for so long", &MinimiseWindow},
    {"edges", "TOP RIGHT BOTTOM LEFT - pixels that cameras and corners take, held upright", &SetEdges},
    {"density", "DPI - dots per inch of the screen", &SetDensity},
    {"language", "LOCALE - the language of the device, such as tr_TR", &SetLanguage},
    {"network", "KIND - None, MobileData or LocalNetwork", &SetNetwork},
    {"disk", "BYTES - what the device holds of all that the app keeps; 0: as much as this machine", &SetDisk},
    {"keyboard", "HEIGHT - pixels that the keyboard takes while it is open", &SetKeyboard},
    {"link", "ADDRESS - opens a link that leads into the app", &OpenLink},
};
