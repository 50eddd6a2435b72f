#include "engine/sound/SoundSource.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Singletons.h"
#include "engine/scene/Object.h"

COMPONENT(SoundSource)

const StepHook SoundSource::advance(Step::EndOfFrame, &SoundSource::AdvanceAll);

namespace {
// Music whose source is gone.
struct Fading {
    Voice music;
    float from;
    double seconds = 0;
};
constexpr double FadeLength = 0.6, FadeInLength = 0.03;

void LetMusicFade() {
    auto& fading = Single<std::vector<Fading>>();
    for (Fading& last : fading) {
        last.seconds += Clock::UnscaledFrameLength();
        last.music.SetVolume(last.from * float(1 - last.seconds / FadeLength));
        last.music.Advance();
    }
    std::erase_if(fading, [](const Fading& last) { return last.seconds >= FadeLength; });
}
} // namespace

// Lowers music and effects while someone is speaking.
void SoundSource::MakeRoomForVoices() {
    auto speaks = [](SoundSource* source) {
        return source->group == SoundGroup::Voice && source->IsPlaying();
    };
    const float wanted = std::ranges::any_of(active, speaks) ? 0.4f : 1;
    const float change = wanted - shareBesideVoices;
    const double length = change < 0 ? FadeInLength : FadeLength; // so the start of speech is heard
    const auto step = float(Clock::UnscaledFrameLength() / length);
    shareBesideVoices += std::clamp(change, -step, step);
}

void SoundSource::AdvanceAll() {
    MakeRoomForVoices();
    for (SoundSource* source : active) source->Advance();
    LetMusicFade();
}

void SoundSource::Fields(Archive& archive) {
    EACH_FIELD(archive, clip, volume, pitch, loop, playsAtStart, group);
}

void SoundSource::Enabled() {
    active.push_back(this);
    if (playsAtStart) Play();
}

void SoundSource::Disabled() {
    std::erase(active, this);
    if (group == SoundGroup::Music && own && own->IsPlaying())
        Single<std::vector<Fading>>().push_back({std::move(*own), HeardVolume()});
    Stop();
}

void SoundSource::Play() {
    playsAt.reset();
    const bool goesOn = std::ranges::any_of(others, [](const Once& once) { return once.voice.IsPaused(); });
    if (!IsActive() || (!clip && !goesOn)) return;
    HushVoices();
    for (Once& once : others)
        if (once.voice.IsPaused()) once.voice.Play();
    if (!clip) return;
    if (clip == begun && own && own->IsPaused()) return own->Play();
    if (clip == begun && goesOn) return; // it ended before the pause
    begun = clip;
    own.emplace(clip, std::exchange(start, 0), loop);
    fadedIn = group == SoundGroup::Music ? 0 : 1;
    Adjust(*own, fadedIn);
    own->Play();
}

void SoundSource::PlayAfter(double seconds) { playsAt = Clock::UnscaledTime() + seconds; }

void SoundSource::PlayOnce(const Asset<SoundClip>& once, float volumeOfClip) {
    if (!once || !IsActive()) return;
    HushVoices();
    others.push_back({Voice(once, 0, false), volumeOfClip});
    Adjust(others.back().voice, volumeOfClip);
    others.back().voice.Play();
}

// Paused ones may resume later.
void SoundSource::HushVoices() const {
    if (group != SoundGroup::Voice) return;
    for (SoundSource* source : active) {
        if (source->group != SoundGroup::Voice) continue;
        if (source->own && source->own->IsPlaying()) source->own.reset();
        std::erase_if(source->others, [](const Once& once) { return once.voice.IsPlaying(); });
    }
}

void SoundSource::Pause() {
    playsAt.reset();
    if (own) own->Pause();
    for (Once& once : others) once.voice.Pause();
}

void SoundSource::Stop() {
    own.reset();
    others.clear();
    playsAt.reset();
    start = 0;
}

bool SoundSource::IsPlaying() const {
    return (own && own->IsPlaying()) ||
           std::ranges::any_of(others, [](const Once& once) { return once.voice.IsPlaying(); });
}

double SoundSource::Position() const { return own && !own->IsOver() ? own->Position() : start; }

void SoundSource::SetPosition(double seconds) {
    if (own && !own->IsOver()) {
        own->SetLoop(loop); // long clips decode from there on
        own->SetPosition(seconds);
    }
    start = seconds;
}

void SoundSource::Advance() {
    if (playsAt && Clock::UnscaledTime() + Clock::Tolerance >= *playsAt) Play();
    std::erase_if(others, [](const Once& once) { return once.voice.IsOver(); });
    for (Once& once : others) Adjust(once.voice, once.volume);
    if (own && own->IsOver()) own.reset();
    if (!own) return;
    if (own->IsPlaying()) start = 0;
    Adjust(*own, fadedIn);
    fadedIn = std::min(fadedIn + float(Clock::UnscaledFrameLength() / FadeInLength), 1.f);
    own->SetLoop(loop);
}

float SoundSource::HeardVolume() const {
    const float share = group == SoundGroup::Voice ? 1 : shareBesideVoices;
    return volume * share * Mixer::VolumeOf(group);
}

void SoundSource::Adjust(Voice& voice, float volumeOfClip) const {
    voice.SetVolume(volumeOfClip * HeardVolume());
    voice.SetPitch(pitch);
    voice.Advance();
}
