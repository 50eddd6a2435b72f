#include "engine/device/Device.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Random.h"
#include "engine/device/Calendar.h"
#include "engine/device/Language.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/store/Preferences.h"
#include "engine/store/Secrets.h"

#include <SDL2/SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <sys/random.h>
#include <sys/utsname.h>

#include <algorithm>
#include <array>
#include <fstream>

namespace {

// A network can be up long before it has a routable address. Until then, it may have a self-assigned one:
// 169.254.x.x, or the IPv6 equivalent.
bool IsRoutable(const sockaddr* address) {
    if (address->sa_family == AF_INET) {
        const uint32_t bits = ntohl(reinterpret_cast<const sockaddr_in*>(address)->sin_addr.s_addr);
        const bool isSelfAssigned = bits >> 16 == (169 << 8 | 254);
        return !isSelfAssigned;
    }
    if (address->sa_family == AF_INET6)
        return !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(address)->sin6_addr);
    return false;
}

bool LeadsToServer(const ifaddrs& connection) {
    const bool isOn = (connection.ifa_flags & IFF_UP) && (connection.ifa_flags & IFF_RUNNING);
    if (!isOn || !connection.ifa_addr) return false;
    if (connection.ifa_flags & IFF_LOOPBACK) return Device::isServerOnThisMachine;
    return IsRoutable(connection.ifa_addr);
}

class Desktop : public Device {
public:
    std::string Model() const override {
        std::string name;
        std::getline(std::ifstream("/sys/devices/virtual/dmi/id/product_name"), name);
        return name.empty() ? "Desktop" : name;
    }
    std::string OperatingSystem() const override {
        utsname system;
        uname(&system);
        return std::string(system.sysname) + " " + system.release;
    }
    std::string Locale() const override { return Language::SystemLocale(); }
    std::string TimeZone() const override { return Calendar::SystemZone(); }

    NetworkKind Network() const override {
        ifaddrs* first = nullptr;
        getifaddrs(&first);
        bool isServerReachable = false;
        for (const ifaddrs* connection = first; connection; connection = connection->ifa_next)
            if (LeadsToServer(*connection)) isServerReachable = true;
        freeifaddrs(first);
        return isServerReachable ? NetworkKind::LocalNetwork : NetworkKind::None;
    }

    // For the window's own screen. Some projectors report a wrong size or none.
    float DotsPerInch() const override {
        float dots = 0;
        const int display = std::max(SDL_GetWindowDisplayIndex(SDL_GL_GetCurrentWindow()), 0);
        SDL_GetDisplayDPI(display, &dots, nullptr, nullptr);
        static constexpr float UsualDots = 96;
        const bool isPlausible = dots > 20 && dots < 1000;
        return isPlausible ? dots : UsualDots;
    }

    bool CanBeTurned() const override { return false; }

    void KeepScreenOn() override { SDL_DisableScreenSaver(); }

    void OpenUrl(const std::string& url) override {
        const bool isAllowed =
            url.starts_with("https://") || url.starts_with("http://") || url.starts_with("mailto:");
        if (isAllowed && SDL_OpenURL(url.c_str()) == 0) return;
        // Only logs a web page's site, since the rest may contain a login.
        const size_t slashes = url.find("//");
        const size_t siteBegin = slashes == url.npos ? 0 : slashes + 2;
        const size_t siteEnd = url.find('/', siteBegin);
        Log::Error("'{}' cannot be opened", url.substr(0, siteEnd));
    }
    bool Share(const std::string& line) override {
        SetClipboard(line); // a desktop doesn't ask where to share it
        return false;
    }
    std::string Clipboard() const override {
        std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
        return text ? text.get() : "";
    }
    void SetClipboard(const std::string& text) override { SDL_SetClipboardText(text.c_str()); }

    void OpenKeyboard(KeyboardKind) override { SDL_StartTextInput(); }
    void CloseKeyboard() override { SDL_StopTextInput(); }
};

// Lets a computer sleep while the app isn't visible. Phones handle this themselves.
const HandlerId sleeping = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    if (isEntered)
        SDL_EnableScreenSaver();
    else
        SDL_DisableScreenSaver();
});

std::array<unsigned char, 16> RandomGuidBytes() {
    std::array<unsigned char, 16> bytes;
    if (Clock::IsStepped()) { // same seed, same result
        for (unsigned char& byte : bytes) byte = static_cast<unsigned char>(Random::Range(0, 256));
        return bytes;
    }
    if (getrandom(bytes.data(), bytes.size(), 0) != ssize_t(bytes.size()))
        throw std::runtime_error("the system can't provide random numbers");
    return bytes;
}

} // namespace

Device& Device::I() {
    static Desktop desktop;
    if (Clock::IsStepped()) return SimulatedDevice::I();
    return desktop;
}

Task<std::string> Device::Answer(std::string text) { co_return text; }

std::string Device::AppVersion() { return APP_VERSION; }

#ifdef NDEBUG
bool Device::isDevelopmentBuild = false;
#else
bool Device::isDevelopmentBuild = true;
#endif

std::string Device::Id() {
    if (!Preferences::Has("DeviceId")) {
        Preferences::Set("DeviceId", NewGuid());
        Preferences::Save();
    }
    return Preferences::Get<std::string>("DeviceId");
}

std::string Device::Alias() { return Secrets::Fingerprint(Id()); }

void Device::OpenLink(const std::string& link) {
    if (LinkOpened.HasHandlers())
        LinkOpened(link);
    else
        launchLink = link; // the app is still starting, and looks here when it's ready
}

std::string NewGuid() {
    auto bytes = RandomGuidBytes();
    // The standard's marks for a random GUID.
    bytes[6] = (bytes[6] & 0x0f) | 0x40;
    bytes[8] = (bytes[8] & 0x3f) | 0x80;
    std::string text;
    for (size_t i = 0; i < bytes.size(); ++i) {
        const bool isAfterDash = i == 4 || i == 6 || i == 8 || i == 10;
        if (isAfterDash) text += '-';
        text += fmt::format("{:02x}", bytes[i]);
    }
    return text;
}
