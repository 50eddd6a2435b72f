#include "engine/sound/SoundDevice.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/scene/Scenes.h"

#include <cmath>

// OpenAL is just the mixer; its drivers would wait for the sound server, too. Must be set before any sound.
static const int noDrivers = setenv("ALSOFT_DRIVERS", "null", true);

SoundDevice::SoundDevice() : device(alcLoopbackOpenDeviceSOFT(nullptr)), mixedUntil(Clock::RealTime()) {
    static constexpr ALCint form[] = {ALC_FORMAT_CHANNELS_SOFT,
                                      ALC_STEREO_SOFT,
                                      ALC_FORMAT_TYPE_SOFT,
                                      ALC_SHORT_SOFT,
                                      ALC_FREQUENCY,
                                      SoundOutput::Rate,
                                      ALC_HRTF_SOFT,
                                      ALC_FALSE,
                                      ALC_OUTPUT_LIMITER_SOFT,
                                      ALC_TRUE,
                                      0};
    context = alcCreateContext(device, form);
    alcMakeContextCurrent(context);
    if (!Clock::IsStepped())
        loudspeakers.emplace(SoundOutput::Rate, [this](std::span<int16_t> heard) { Play(heard); });
    open = this;
}

SoundDevice::~SoundDevice() {
    open = nullptr;
    loudspeakers.reset();
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
}

void SoundDevice::Restart() {
    if (loudspeakers) loudspeakers->LookAnew();
}

void SoundDevice::Advance() {
    if (loudspeakers) NoteWhetherHeard();
    MixByClock();
    for (auto fade = fades.begin(); fade != fades.end();) {
        auto next = std::next(fade);
        if (Clock::RealTime() >= fade->second.end) {
            alSourcePause(fade->first);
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
    ++sources;
    return source;
}

void SoundDevice::Delete(ALuint source) {
    alDeleteSources(1, &source);
    --sources;
}

void SoundDevice::Fade(ALuint source) {
    static constexpr double Length = 0.1;
    alSourcef(source, AL_GAIN, 0);
    fades[source] = {Clock::RealTime() + Length};
}

bool SoundDevice::Outlives(Voice& voice, ALuint source) {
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

static bool IsFreed(ALuint buffer) {
    alGetError();
    alDeleteBuffers(1, &buffer);
    return alGetError() == AL_NO_ERROR; // otherwise it's still playing
}

void SoundDevice::Forget(const SoundClip& clip) {
    const auto found = buffers.find(&clip);
    if (found != buffers.end() && IsFreed(found->second)) buffers.erase(found);
}

void SoundDevice::ForgetAll() {
    std::erase_if(buffers, [](const auto& entry) { return IsFreed(entry.second); });
}

// Fades when a pause starts or ends, to avoid clicks.
void SoundDevice::Play(std::span<int16_t> stereo) {
    const float before = std::exchange(loudness, isPaused ? 0.f : 1.f);
    if (before == 0 && loudness == 0) return void(std::ranges::fill(stereo, 0));
    Render(stereo);
    if (before == loudness) return;
    for (size_t i = 0; i < stereo.size(); ++i)
        stereo[i] = int16_t(float(stereo[i]) * std::lerp(before, loudness, float(i) / float(stereo.size())));
}

// The loudspeakers may return while MixByClock runs, and not every OpenAL can mix on two threads at once.
void SoundDevice::Render(std::span<int16_t> stereo) {
    const std::scoped_lock lock(rendering);
    alcRenderSamplesSOFT(device, stereo.data(), ALCsizei(stereo.size() / 2));
}

// While no loudspeakers request sound, playback continues as if they did.
void SoundDevice::MixByClock() {
    const auto frames = size_t(std::lround((Clock::RealTime() - mixedUntil) * SoundOutput::Rate));
    mixedUntil += double(frames) / SoundOutput::Rate;
    if ((loudspeakers && isHeard) || (!sources && !listener)) return;
    constexpr size_t longestGap = 60 * SoundOutput::Rate; // the system may suspend the app for hours
    mix.resize(std::min(frames, longestGap) * 2);
    Render(mix);
    if (listener) listener(mix);
}

void SoundDevice::NoteWhetherHeard() {
    if (isHeard == loudspeakers->AreListening()) return;
    isHeard = !isHeard;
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
