// SoundOutput: where all that sounds is heard: on the loudspeakers or, as the clock is stepped, by a
// listener.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

class SoundClip;

class SoundOutput {
public:
    static constexpr int Rate = 48000;

    // Begins to look for the loudspeakers, so that the first sound need not wait for them.
    static void Prepare();
    // Takes the loudspeakers back after an interruption, as by a call.
    static void Restart();

    // Hands over what is heard from now on, left and right in turns, while the clock is stepped.
    using Listener = std::function<void(std::span<const int16_t>)>;
    static void Listen(Listener listener);

    static void Forget(const SoundClip& clip);
};
