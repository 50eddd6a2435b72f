// SoundDevice: mixes all voices in memory, so they keep going whatever happens to the loudspeakers.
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
    // Null until I() is first called, and again after MainLoop::Close. Unlike I(), doesn't open a device.
    static inline SoundDevice* current = nullptr;

    SoundDevice();
    ~SoundDevice();
    SoundDevice(const SoundDevice&) = delete;

    void Advance();                            // every frame
    void SetPaused(bool on) { isPaused = on; } // voices later resume with the next sample
    // For SoundOutput, which explains them.
    void Restart();
    void Listen(SoundOutput::Listener newListener) { listener = std::move(newListener); }

    ALuint NewSource(); // 0 if there are too many already
    void Delete(ALuint source);
    // Cutting off a sound causes a click, so it's quickly faded out.
    void Fade(ALuint source);
    void CancelFade(ALuint source) { fades.erase(source); }
    // If the source is still fading, takes over the voice until it's silent. Otherwise, returns false.
    bool KeepWhileFading(Voice& voice, ALuint source);

    ALuint BufferOf(const SoundClip& clip);
    static ALuint NewBuffer(std::span<const int16_t> stereo, int rate); // the caller deletes it
    void Forget(const SoundClip& clip);
    void ForgetAll();

private:
    struct Fading {
        double end;
        std::optional<Voice> voice = {}; // if its owner is gone: kept until it's silent
    };
    void FillLoudspeakers(std::span<int16_t> stereo);
    void Render(std::span<int16_t> stereo);
    void MixByClock();
    void FinishFades();
    void CheckLoudspeakers(); // logs when they go away or come back

    ALCdevice* const device;
    ALCcontext* context;
    std::mutex rendering;
    std::optional<Loudspeakers> loudspeakers; // none while the clock is stepped
    std::atomic<bool> isPaused = false;
    float loudness = 1; // of what the loudspeakers last played
    bool areLoudspeakersPlaying = true;
    double mixedUntil; // in real time
    std::vector<int16_t> mix;
    SoundOutput::Listener listener;
    int sourceCount = 0;
    std::map<ALuint, Fading> fades;
    std::unordered_map<const SoundClip*, ALuint> buffers;
};
