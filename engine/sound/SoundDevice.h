// SoundDevice: mixes all voices in memory, so that they go on whatever becomes of the loudspeakers.
#pragma once

#include "engine/base/Singletons.h"
#include "engine/sound/Loudspeakers.h"
#include "engine/sound/SoundOutput.h"
#include "engine/sound/Voice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <atomic>
#include <map>
#include <mutex>
#include <unordered_map>

class SoundDevice {
public:
    static SoundDevice& I() { return Single<SoundDevice>(); }
    static inline SoundDevice* open = nullptr; // none before the first sound and after the last

    SoundDevice();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;

    void Advance(); // in each frame
    void Restart();

    ALuint BufferOf(const SoundClip& clip);
    static ALuint NewBuffer(std::span<const int16_t> stereo, int rate);
    void Forget(const SoundClip& clip);
    void ForgetAll();

    // A sound that is cut off clicks. So it goes on for a moment, in which it falls silent.
    struct Fade {
        double end;
        std::optional<Voice> voice = {}; // if nobody else holds it any more
    };
    std::map<ALuint, Fade> fades;

    int voices = 0;
    SoundOutput::Listener listener;
    std::atomic<bool> isResting = false; // all voices stand still, until they go on with the very next sample

private:
    void Play(std::span<int16_t> stereo);
    void Render(std::span<int16_t> stereo);
    void MixByClock();
    void NoteWhetherHeard();

    ALCdevice* const device;
    ALCcontext* context;
    std::mutex rendering;
    std::optional<Loudspeakers> loudspeakers; // none while the clock is stepped
    float loudness = 1;                       // of what the loudspeakers played last
    bool isHeard = true;
    double mixedUntil;
    std::vector<int16_t> mix;
    std::unordered_map<const SoundClip*, ALuint> buffers;
};
