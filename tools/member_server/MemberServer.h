// MemberServer: answers the app over plain HTTP on the loopback address, from a thread of its own, and
// misbehaves when told to.
#pragma once

#include <cstdint>
#include <ctime>
#include <filesystem>
#include <functional>
#include <iosfwd>
#include <memory>
#include <string>

class MemberServer {
public:
    struct Options {
        int port = 0;               // 0 takes a free one
        std::filesystem::path data; // accounts are kept here; without it they end with the server
        std::ostream* log = nullptr;
        // Unix seconds. A peer whose clock is stepped shares it, as changes are compared by their time.
        std::function<std::int64_t()> now = [] { return std::int64_t(std::time(nullptr)); };
    };

    explicit MemberServer(const Options& options);
    MemberServer() : MemberServer(Options()) {}
    ~MemberServer();

    int Port() const;
    // "http://127.0.0.1:PORT/"
    std::string Url() const;

    // What POST control/ORDER with a body does over HTTP; README.md lists the orders.
    std::string Control(const std::string& order, const std::string& details = "{}");

private:
    struct Door;
    std::unique_ptr<Door> door;
};
