#include "engine/sound/SoundDevice.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/scene/Scenes.h"

#include <cmath>

// OpenAL only mixes, and Loudspeakers play the result. OpenAL's own drivers aren't needed, and would make
// the app wait for the sound server. OpenAL reads this setting at the first sound.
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
    current = this;
}

SoundDevice::~SoundDevice() {
    current = nullptr;    // tells voices that end later that there's no device anymore
    loudspeakers.reset(); // first, since their thread still mixes with what's destroyed below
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
            // The fade leaves the map before its voice is destroyed. If ~Voice still found it there, the
            // voice would be kept again.
            auto finished = fades.extract(fade);
            finished.mapped().voice.reset();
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
    return alGetError() == AL_NO_ERROR; // fails while a voice still uses the buffer, even a paused one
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
    // Time counts as mixed even if nothing is mixed below, so that it isn't made up for later. Adding whole
    // frames instead of taking the current time keeps rounding errors from adding up.
    mixedUntil += double(frames) / SoundOutput::Rate;
    const bool isMixedByLoudspeakers = loudspeakers && areLoudspeakersPlaying;
    const bool isNeeded = sourceCount > 0 || listener;
    if (isMixedByLoudspeakers || !isNeeded) return;
    // The system may suspend the app for hours. Mixing all of that time would take too long.
    constexpr size_t MaxGap = 60 * SoundOutput::Rate;
    mix.resize(std::min(frames, MaxGap) * 2);
    Render(mix);
    if (listener) listener(mix);
}

void SoundDevice::CheckLoudspeakers() {
    const bool werePlaying = areLoudspeakersPlaying;
    areLoudspeakersPlaying = loudspeakers->ArePlaying();
    if (areLoudspeakersPlaying == werePlaying) return;
    if (areLoudspeakersPlaying)
        Log::Info("There is a sound device now.");
    else
        Log::Warning("There is no sound device, so nothing is heard until there is one.");
}

static const StepHook mixing(Step::Sound, [] {
    if (SoundDevice::current) SoundDevice::current->Advance();
});

// In the background, the clock is paused, but the loudspeakers keep requesting sound. They get silence.
static const HandlerId pausing = MainLoop::BackgroundEntered.Add([](bool isEntered) {
    if (SoundDevice::current) SoundDevice::current->SetPaused(isEntered);
});

// A new scene mostly needs other sounds, so any that no voice is using are freed.
static const HandlerId forgetting = Scenes::SceneLoaded.Add([](const Scene&) {
    if (SoundDevice::current) SoundDevice::current->ForgetAll();
});
