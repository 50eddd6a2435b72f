// MemberServer: answers the app over plain HTTP on the loopback address, from a thread of its own, and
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
        int port = 0;                   // 0 takes a free one
        std::filesystem::path data;     // accounts are kept here; without it they end with the server
        std::filesystem::path packages; // a folder for each content package
        std::filesystem::path films;    // those of lessons
        std::filesystem::path content;  // what the app loads, where games to print lie too
        std::ostream* log = nullptr;
        // Unix milliseconds. A peer whose clock is stepped shares it, as changes are compared by their time.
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

    // Does the same as POST control/ORDER with a body over HTTP; README.md lists the orders.
    std::string Control(const std::string& order, const std::string& details = "{}");
    // Requests that were refused since they have other members, one a line: an app that speaks the server's
    // language sends none.
    std::string NotUnderstood() const;
    // How many answers wait because it was told to delay them.
    int HeldBack() const;

private:
    struct Door;
    std::unique_ptr<Door> door;
};
