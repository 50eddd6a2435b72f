// Steps about the device that the app runs on.

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/device/PretendedDevice.h"
#include "engine/device/Screen.h"
#include "tools/play/Steps.h"

static std::string Turn(App&, PlayWords& words) {
    if (!Screen::Turn(words.Choice<ScreenOrientation>("a direction")))
        throw PlayError("the app does not follow there");
    RunFor(0.05);
    return "";
}

static std::string BecomeDesktop(App&, PlayWords&) {
    PretendedDevice::I().canBeTurned = false;
    return "";
}

static std::string SetEdges(App&, PlayWords& words) {
    auto& edges = PretendedDevice::I().unsafeEdges;
    for (float* edge : {&edges.top, &edges.right, &edges.bottom, &edges.left})
        *edge = float(words.Number("four lengths"));
    return "";
}

static std::string SetDensity(App&, PlayWords& words) {
    PretendedDevice::I().dotsPerInch = float(words.Number("dots per inch"));
    return "";
}

static std::string SetNetwork(App&, PlayWords& words) {
    PretendedDevice::I().network = words.Choice<NetworkKind>("a kind of network");
    return "";
}

static std::string SetKeyboard(App&, PlayWords& words) {
    PretendedDevice::I().keyboardHeight = float(words.Number("a height"));
    return "";
}

static std::string OpenLink(App&, PlayWords& words) {
    Device::LinkOpened(words.Word("an address"));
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

static const PlaySteps steps{
    {"leave-app", "SECONDS - leaves the app for so long, and comes back", &LeaveApp},
    {"turn", "DIRECTION - turns the device: Portrait, LandscapeLeft, ...", &Turn},
    {"desktop", "- the screen is a window on a desktop, which nobody turns", &BecomeDesktop},
    {"edges", "TOP RIGHT BOTTOM LEFT - pixels that cameras and corners take, held upright", &SetEdges},
    {"density", "DPI - dots per inch of the screen", &SetDensity},
    {"network", "KIND - None, MobileData or LocalNetwork", &SetNetwork},
    {"keyboard", "HEIGHT - pixels that the keyboard takes while it is open", &SetKeyboard},
    {"link", "ADDRESS - opens a link that leads into the app", &OpenLink},
};
