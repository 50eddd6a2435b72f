#pragma once

#include <filesystem>
#include <iosfwd>
#include <memory>
#include <string>

/// A member server for this machine: answers the app over plain HTTP on the loopback address, from a thread
/// of its own, and misbehaves when told to.
class MemberServer {
public:
    struct Options {
        int port = 0;               // 0 takes a free one
        std::filesystem::path data; // accounts are kept here; without it they end with the server
        std::ostream* log = nullptr;
    };

    explicit MemberServer(const Options& options);
    MemberServer() : MemberServer(Options()) {}
    ~MemberServer();

    int Port() const;
    /// "http://127.0.0.1:PORT/"
    std::string Url() const;

    /// What POST control/ORDER with a body does over HTTP; README.md lists the orders.
    std::string Control(const std::string& order, const std::string& details = "{}");

private:
    struct Door;
    std::unique_ptr<Door> door;
};
