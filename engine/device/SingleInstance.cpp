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

static constexpr auto MaxWait = 10s; // an app that's starting or closing may answer late or never
static constexpr size_t MaxLinkLength = 64 << 10;
static constexpr const char* SocketName = "Open"; // in the data folder

namespace {

class Handle {
public:
    explicit Handle(int number) : number(number) {}
    Handle(Handle&& other) noexcept : number(std::exchange(other.number, -1)) {}
    ~Handle() {
        if (number >= 0) close(number);
    }
    int KeepOpen() { return std::exchange(number, -1); } // until the app ends

    int number; // negative if it couldn't be opened
};

Handle Socket() { return Handle(socket(AF_UNIX, SOCK_SEQPACKET | SOCK_CLOEXEC, 0)); }

void SetReceiveTimeout(const Handle& socket, std::chrono::milliseconds timeout) {
    const timeval time{.tv_sec = timeout / 1s, .tv_usec = (timeout % 1s) / 1us};
    setsockopt(socket.number, SOL_SOCKET, SO_RCVTIMEO, &time, sizeof time);
}

// Socket addresses must be short but folder paths can be long, so the folder's handle is used instead.
sockaddr_un AddressIn(const Handle& folder) {
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    snprintf(address.sun_path, sizeof address.sun_path, "/proc/self/fd/%d/%s", folder.number, SocketName);
    return address;
}

// The running app's socket, which later ones connect to; -1 if there's none.
int listeningSocket = -1;

// The system releases the lock when the app ends, even after a crash. Folders without lock support aren't
// locked.
bool TakeLock(const Handle& folder) {
    Handle file(openat(folder.number, "Open.lock", O_RDWR | O_CREAT | O_CLOEXEC, S_IRUSR | S_IWUSR));
    const bool isOtherAppOpen = flock(file.number, LOCK_EX | LOCK_NB) < 0 && errno == EWOULDBLOCK;
    if (isOtherAppOpen) return false;
    file.KeepOpen(); // closing it would release the lock
    return true;
}

// Lets this app answer when it's started again. If that fails, it still runs and keeps the lock, but a second
// app will report that it doesn't answer.
void Listen(const Handle& folder) {
    Handle socket = Socket();
    const sockaddr_un address = AddressIn(folder);
    unlinkat(folder.number, SocketName, 0); // an earlier app's socket would make bind fail
    if (bind(socket.number, reinterpret_cast<const sockaddr*>(&address), sizeof address) < 0) return;
    if (listen(socket.number, SOMAXCONN) < 0) return;
    if (fcntl(socket.number, F_SETFL, O_NONBLOCK) < 0) return;
    listeningSocket = socket.KeepOpen();
}

// The running app answers once its window is in front. If it's about to close, it doesn't.
bool HandOver(const Handle& folder, const std::string& link) {
    const Handle socket = Socket();
    const sockaddr_un address = AddressIn(folder);
    SetReceiveTimeout(socket, MaxWait);
    if (connect(socket.number, reinterpret_cast<const sockaddr*>(&address), sizeof address) < 0) return false;
    if (send(socket.number, link.data(), link.size(), MSG_NOSIGNAL) < 0) return false;
    char answer = 0;
    return recv(socket.number, &answer, 1, 0) == 1;
}

void Answer(const Handle& socket) {
    std::string link(MaxLinkLength, '\0');
    SetReceiveTimeout(socket, 100ms); // the other app sends it at once
    const ssize_t length = recv(socket.number, link.data(), link.size(), 0);
    if (length < 0) return;
    link.resize(size_t(length));
    Display::GetWindow().BringToFront();
    send(socket.number, "!", 1, MSG_NOSIGNAL); // any byte tells HandOver that it worked
    if (!link.empty()) Device::OpenLink(link);
}

const StepHook answering(Step::Window, [] {
    if (listeningSocket < 0) return;
    const Handle socket(accept4(listeningSocket, nullptr, nullptr, SOCK_CLOEXEC));
    if (socket.number >= 0) Answer(socket);
});

} // namespace

bool SingleInstance::HandOverOrLock(const fs::path& dataFolder, const std::string& link) {
    const Handle folder(open(dataFolder.c_str(), O_PATH | O_DIRECTORY | O_CLOEXEC));
    const auto end = std::chrono::steady_clock::now() + MaxWait;
    while (!TakeLock(folder)) {
        if (HandOver(folder, link)) return true;
        if (std::chrono::steady_clock::now() > end)
            throw std::runtime_error("The app is already open, but doesn't answer.");
        std::this_thread::sleep_for(50ms); // the other app is closing, or doesn't listen yet
    }
    Listen(folder);
    return false;
}
