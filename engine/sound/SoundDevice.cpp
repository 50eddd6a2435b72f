#include "engine/sound/SoundDevice.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/scene/Scenes.h"

#include <cmath>

// OpenAL is just the mixer; its drivers would wait for the sound server, too. Must be set before any sound.
static const int noDrivers = setenv("ALSOFT_DRIVERS", "null", true);

SoundDevice::SoundDevice() : device(alcLoopbackOpenDeviceSOFT(nullptr)), mixedUntil(Clock::RealTime()) {
    // clang-format off
    static constexpr ALCint attributes[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
        ALC_FORMAT_TYPE_SOFT,     ALC_SHORT_SOFT,
        ALC_FREQUENCY,            SoundOutput::Rate,
        ALC_HRTF_SOFT,            ALC_FALSE,
        ALC_OUTPUT_LIMITER_SOFT,  ALC_TRUE,
        0}; // ends the list
    // clang-format on
    context = alcCreateContext(device, attributes);
    alcMakeContextCurrent(context);
    if (!Clock::IsStepped())
        loudspeakers.emplace(SoundOutput::Rate,
                             [this](std::span<int16_t> stereo) { FillLoudspeakers(stereo); });
    open = this;
}

SoundDevice::~SoundDevice() {
    open = nullptr;       // voices that end from here on no longer use it
    loudspeakers.reset(); // they use the device on another thread
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

void SoundDevice::Restart() {
    if (loudspeakers) loudspeakers->Restart();
}

void SoundDevice::Advance() {
    if (loudspeakers) CheckLoudspeakers();
    MixByClock();
    FinishFades();
}

void SoundDevice::FinishFades() {
    auto fade = fades.begin();
    while (fade != fades.end()) {
        const auto next = std::next(fade);
        if (Clock::RealTime() >= fade->second.end) {
            alSourcePause(fade->first);
            // Unlike erase, this removes the fade before destroying its voice, which would otherwise find it
            // and want to be kept again.
            fades.extract(fade);
        }
        fade = next;
    }
}

ALuint SoundDevice::NewSource() {
    ALuint source = 0;
    alGetError();
    alGenSources(1, &source);
    if (alGetError() != AL_NO_ERROR) return 0;
    ++sourceCount;
    return source;
}

void SoundDevice::Delete(ALuint source) {
    alDeleteSources(1, &source);
    --sourceCount;
}

void SoundDevice::Fade(ALuint source) {
    static constexpr double Length = 0.1;
    alSourcef(source, AL_GAIN, 0);
    fades[source] = {Clock::RealTime() + Length};
}

bool SoundDevice::KeepWhileFading(Voice& voice, ALuint source) {
    const auto fade = fades.find(source);
    if (fade == fades.end()) return false;
    fade->second.voice = std::move(voice);
    return true;
}

ALuint SoundDevice::BufferOf(const SoundClip& clip) {
    ALuint& buffer = buffers[&clip];
    if (!buffer) buffer = NewBuffer(clip.Decode(), clip.Rate());
    return buffer;
}

ALuint SoundDevice::NewBuffer(std::span<const int16_t> stereo, int rate) {
    ALuint buffer = 0;
    alGenBuffers(1, &buffer);
    alBufferData(buffer, AL_FORMAT_STEREO16, stereo.data(), ALsizei(stereo.size_bytes()), rate);
    return buffer;
}

static bool TryToFree(ALuint buffer) {
    alGetError();
    alDeleteBuffers(1, &buffer);
    return alGetError() == AL_NO_ERROR; // otherwise it's still playing
}

void SoundDevice::Forget(const SoundClip& clip) {
    const auto found = buffers.find(&clip);
    if (found != buffers.end() && TryToFree(found->second)) buffers.erase(found);
}

void SoundDevice::ForgetAll() {
    std::erase_if(buffers, [](const auto& entry) { return TryToFree(entry.second); });
}

// Fades when a pause starts or ends, to avoid clicks.
void SoundDevice::FillLoudspeakers(std::span<int16_t> stereo) {
    const float previousLoudness = loudness;
    loudness = isPaused ? 0 : 1;
    if (previousLoudness == 0 && loudness == 0) {
        std::ranges::fill(stereo, 0);
        return;
    }
    Render(stereo);
    if (loudness == previousLoudness) return;
    for (size_t i = 0; i < stereo.size(); ++i) {
        const float progress = float(i) / float(stereo.size());
        stereo[i] = int16_t(float(stereo[i]) * std::lerp(previousLoudness, loudness, progress));
    }
}

// The loudspeakers may return while MixByClock runs, and not every OpenAL can mix on two threads at once.
void SoundDevice::Render(std::span<int16_t> stereo) {
    const std::scoped_lock lock(rendering);
    alcRenderSamplesSOFT(device, stereo.data(), ALCsizei(stereo.size() / 2));
}

// While no loudspeakers request sound, playback continues as if they did.
void SoundDevice::MixByClock() {
    const auto frames = size_t(std::lround((Clock::RealTime() - mixedUntil) * SoundOutput::Rate));
    mixedUntil += double(frames) / SoundOutput::Rate; // not the current time, so rounding doesn't add up
    const bool isMixedByLoudspeakers = loudspeakers && isHeard;
    const bool isNeeded = sourceCount > 0 || listener;
    if (isMixedByLoudspeakers || !isNeeded) return;
    constexpr size_t MaxGap = 60 * SoundOutput::Rate; // the system may suspend the app for hours
    mix.resize(std::min(frames, MaxGap) * 2);
    Render(mix);
    if (listener) listener(mix);
}

void SoundDevice::CheckLoudspeakers() {
    const bool wasHeard = isHeard;
    isHeard = loudspeakers->AreListening();
    if (isHeard == wasHeard) return;
    if (isHeard)
        Log::Info("There is a sound device now.");
    else
        Log::Warning("There is no sound device, so nothing is heard until there is one.");
}

static const StepHook mixing(Step::Sound, [] {
    if (SoundDevice::open) SoundDevice::open->Advance();
});

// The loudspeakers keep requesting sound while the clock is paused.
static const HandlerId pausing = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    if (SoundDevice::open) SoundDevice::open->SetPaused(isEntered);
});

// Sounds are freed with the lesson, book or game that used them.
static const HandlerId forgetting = Scenes::SceneLoaded.Add([](const Scene&) {
    if (SoundDevice::open) SoundDevice::open->ForgetAll();
});
