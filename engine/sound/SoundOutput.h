// SoundOutput: sends all sound to the loudspeakers or, while the clock is stepped, to a listener.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

class SoundClip;

class SoundOutput {
public:
    static constexpr int Rate = 48000;

    // Starts looking for the loudspeakers, so that the first sound won't have to wait.
    static void Prepare();
    // Reclaims the loudspeakers after an interruption, such as a call.
    static void Restart();

    // While the clock is stepped, passes on all sound from now on, alternating left and right.
    using Listener = std::function<void(std::span<const int16_t>)>;
    static void Listen(Listener listener);

    static void Forget(const SoundClip& clip); // called when a clip is destroyed, to free its sound
};
