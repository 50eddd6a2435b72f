// MemberServer: answers the app over plain HTTP on the loopback address, on threads of its own, and
// misbehaves when told to.
#pragma once

#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <iosfwd>
#include <memory>
#include <stdexcept>
#include <string>

class MemberServer {
public:
    struct PortTaken : std::runtime_error {
        using runtime_error::runtime_error;
    };
    struct Options {
        int port = 0;               // 0 picks a free one
        std::filesystem::path data; // where accounts are kept; if empty, they're lost when the server stops
        std::filesystem::path packages; // one folder per content package
        std::filesystem::path films;    // lesson films
        std::filesystem::path content;  // the app's content, including printable games
        std::ostream* log = nullptr;
        // Unix milliseconds. Has to match the app's clock if that is simulated, since changes are compared by
        // time.
        std::function<std::int64_t()> now = [] {
            using namespace std::chrono;
            return std::int64_t(floor<milliseconds>(system_clock::now()).time_since_epoch().count());
        };
    };

    explicit MemberServer(const Options& options);
    MemberServer() : MemberServer(Options()) {}
    ~MemberServer();

    int Port() const;
    // "http://127.0.0.1:PORT/"
    std::string Url() const;

    // Same as POST control/ORDER with a body over HTTP; README.md lists the orders.
    std::string Control(const std::string& order, const std::string& details = "{}");
    // Requests with an unknown path or the wrong members, one per line. A matching version of the app sends
    // none.
    std::string NotUnderstood() const;
    // The number of answers currently being delayed on request.
    int HeldBack() const;

private:
    struct Implementation;
    std::unique_ptr<Implementation> implementation;
};
