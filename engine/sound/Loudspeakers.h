// Loudspeakers: play on the system's chosen device, or another one if that goes away. They look for it on
// their own thread, so that nothing ever waits for a sound server.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <future>
#include <memory>
#include <span>

class Loudspeakers {
public:
    // Fills in the next samples, alternating left and right. Called on another thread.
    using Source = std::function<void(std::span<int16_t>)>;

    Loudspeakers(int rate, Source source);
    ~Loudspeakers();
    Loudspeakers(const Loudspeakers&) = delete;

    // Whether they still request sound. They don't if there's no device, or its server doesn't respond.
    bool ArePlaying() const;
    void Restart(); // looks for the device again

private:
    struct Link;
    const std::shared_ptr<Link> link; // the thread shares it and may outlive its owner
    std::future<void> ended;
};
