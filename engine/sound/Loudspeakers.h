// Loudspeakers: play on the device that the system has chosen, and on another one when that is gone. A thread
// of their own looks for it, so that nobody ever waits for a sound server.
#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <future>
#include <memory>
#include <span>

class Loudspeakers {
public:
    // Fills in what is heard next, left and right in turns. Another thread calls it.
    using Source = std::function<void(std::span<int16_t>)>;

    Loudspeakers(int rate, Source source);
    ~Loudspeakers();
    Loudspeakers(const Loudspeakers&) = delete;

    // Whether they still ask for sound. They don't while there is no device, or its server doesn't answer.
    bool AreListening() const;
    void LookAnew();

private:
    struct Link;
    const std::shared_ptr<Link> link; // the thread has it too, and may outlive its owner
    std::future<void> ended;
};
