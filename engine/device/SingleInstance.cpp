#include "engine/device/SingleInstance.h"

#include "engine/base/MainLoop.h"
#include "engine/device/Device.h"
#include "engine/draw/Display.h"
#include "engine/store/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include <chrono>
#include <thread>
#include <utility>

namespace fs = std::filesystem;
using namespace std::chrono_literals;

static constexpr auto Patience = 10s; // an app that's starting or closing may answer late or never
static constexpr size_t LongestLink = 64 << 10;

namespace {

class Handle {
public:
    explicit Handle(int number) : number(number) {}
    Handle(Handle&& other) noexcept : number(std::exchange(other.number, -1)) {}
    ~Handle() {
        if (number >= 0) close(number);
    }

    int number; // negative if it couldn't be opened
};

Handle Socket() { return Handle(socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0)); }

// Socket addresses must be short but folder paths can be long, so the folder's handle is used instead.
sockaddr_un AddressIn(const Handle& folder) {
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    snprintf(address.sun_path, sizeof address.sun_path, "/proc/self/fd/%d/Open", folder.number);
    return address;
}

// Handles of the running app. Both last until it ends, however that happens.
int lock = -1, callers = -1;

// The system releases the lock after a crash. Folders without lock support aren't locked.
bool TakeLock(const Handle& folder) {
    Handle file(openat(folder.number, "Open.lock", O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR));
    if (flock(file.number, LOCK_EX | LOCK_NB) < 0 && errno == EWOULDBLOCK) return false;
    lock = std::exchange(file.number, -1);
    return true;
}

void Listen(const Handle& folder) {
    Handle listening = Socket();
    const sockaddr_un address = AddressIn(folder);
    unlinkat(folder.number, "Open", 0); // left by an app that crashed
    if (bind(listening.number, reinterpret_cast<const sockaddr*>(&address), sizeof address) < 0 ||
        listen(listening.number, SOMAXCONN) < 0 || fcntl(listening.number, F_SETFL, O_NONBLOCK) < 0)
        return;
    callers = std::exchange(listening.number, -1);
}

// The running app answers once its window is in front. If it's about to close, it doesn't.
bool HandOver(const Handle& folder, const std::string& link) {
    const Handle call = Socket();
    const sockaddr_un address = AddressIn(folder);
    const timeval longest{.tv_sec = Patience.count(), .tv_usec = 0};
    setsockopt(call.number, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    char answer = 0;
    return connect(call.number, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0 &&
           send(call.number, link.data(), link.size(), MSG_NOSIGNAL) >= 0 &&
           recv(call.number, &answer, 1, 0) == 1;
}

void Answer(const Handle& call) {
    std::string link(LongestLink, '\0');
    const timeval longest{.tv_sec = 0, .tv_usec = 100'000}; // callers send at once
    setsockopt(call.number, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    const ssize_t length = recv(call.number, link.data(), link.size(), 0);
    if (length < 0) return;
    link.resize(size_t(length));
    Display::OwnWindow().BringToFront();
    send(call.number, "!", 1, MSG_NOSIGNAL);
    if (!link.empty()) Device::OpenLink(link);
}

const StepHook answering(Step::Window, [] {
    if (callers < 0) return;
    const Handle call(accept4(callers, nullptr, nullptr, SOCK_CLOEXEC));
    if (call.number >= 0) Answer(call);
});

} // namespace

bool SingleInstance::IsHandedOver(const fs::path& dataFolder, const std::string& link) {
    const Handle folder(open(dataFolder.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC));
    for (const auto end = std::chrono::steady_clock::now() + Patience; !TakeLock(folder);) {
        if (HandOver(folder, link)) return true;
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("The app is already open, but doesn't answer.");
        std::this_thread::sleep_for(50ms);
    }
    Listen(folder);
    return false;
}
