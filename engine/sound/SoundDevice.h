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
    void Rest(bool isResting) { rests = isResting; } // all voices stand still, then go on with the very next sample
    void Listen(SoundOutput::Listener by) { listener = std::move(by); }

    ALuint NewSource(); // 0 if there are too many already
    void Delete(ALuint source);
    // A sound that is cut off clicks. So it goes on for a moment, in which it falls silent.
    void Fade(ALuint source);
    void EndFade(ALuint source) { fades.erase(source); }
    bool Outlives(Voice& voice, ALuint source); // until it has faded, if it does

    ALuint BufferOf(const SoundClip& clip);
    static ALuint NewBuffer(std::span<const int16_t> stereo, int rate);
    void Forget(const SoundClip& clip);
    void ForgetAll();

private:
    struct Fading {
        double end;
        std::optional<Voice> voice = {}; // if nobody else holds it any more
    };
    void Play(std::span<int16_t> stereo);
    void Render(std::span<int16_t> stereo);
    void MixByClock();
    void NoteWhetherHeard();

    ALCdevice* const device;
    ALCcontext* context;
    std::mutex rendering;
    std::optional<Loudspeakers> loudspeakers; // none while the clock is stepped
    std::atomic<bool> rests = false;
    float loudness = 1; // of what the loudspeakers played last
    bool isHeard = true;
    double mixedUntil;
    std::vector<int16_t> mix;
    SoundOutput::Listener listener;
    int sources = 0;
    std::map<ALuint, Fading> fades;
    std::unordered_map<const SoundClip*, ALuint> buffers;
};
