#include "engine/sound/SoundSource.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Singletons.h"
#include "engine/scene/Object.h"

COMPONENT(SoundSource)

const StepHook SoundSource::advance(Step::EndOfFrame, &SoundSource::AdvanceAll);

namespace {
// Music that fades out because its source was disabled.
struct FadingMusic {
    Voice voice;
    float startVolume;
    double seconds = 0;
};
constexpr double SlowFade = 0.6, QuickFade = 0.03; // in seconds

void AdvanceFadingMusic() {
    auto& allFading = Single<std::vector<FadingMusic>>();
    for (FadingMusic& music : allFading) {
        music.seconds += Clock::UnscaledFrameLength();
        const auto remaining = float(1 - music.seconds / SlowFade);
        music.voice.SetVolume(music.startVolume * remaining);
        music.voice.Advance();
    }
    std::erase_if(allFading, [](const FadingMusic& music) { return music.seconds >= SlowFade; });
}
} // namespace

// Music and effects get quieter while someone is speaking. Speech itself ignores backgroundVolume.
void SoundSource::UpdateBackgroundVolume() {
    const bool isAnyoneSpeaking = std::ranges::any_of(active, [](const SoundSource* source) {
        return source->group == SoundGroup::Voice && source->IsPlaying();
    });
    const float targetVolume = isAnyoneSpeaking ? 0.4f : 1;
    const float change = targetVolume - backgroundVolume;
    // The volume falls much faster than it rises, so that the start of speech is heard.
    const double fadeLength = change < 0 ? QuickFade : SlowFade;
    const auto maxStep = float(Clock::UnscaledFrameLength() / fadeLength);
    backgroundVolume += std::clamp(change, -maxStep, maxStep);
}

void SoundSource::AdvanceAll() {
    UpdateBackgroundVolume();
    for (SoundSource* source : active) source->Advance();
    AdvanceFadingMusic();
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
    const bool isMusicPlaying = group == SoundGroup::Music && clipVoice && clipVoice->IsPlaying();
    if (isMusicPlaying) // AdvanceFadingMusic fades it out, even if this source is gone by then
        Single<std::vector<FadingMusic>>().push_back({std::move(*clipVoice), EffectiveVolume()});
    Stop();
}

void SoundSource::Play() {
    playTime.reset();
    const bool hasPausedOneShots =
        std::ranges::any_of(oneShots, [](const OneShot& oneShot) { return oneShot.voice.IsPaused(); });
    const bool hasAnythingToPlay = clip || hasPausedOneShots;
    if (!IsActive() || !hasAnythingToPlay) return;
    if (group == SoundGroup::Voice) StopAllSpeech();
    for (OneShot& oneShot : oneShots)
        if (oneShot.voice.IsPaused()) oneShot.voice.Play();
    const bool endsPause = hasPausedOneShots; // Pause stops the clip and the one-shots together
    if (clip) PlayClip(endsPause);
}

void SoundSource::PlayClip(bool endsPause) {
    const bool isSameClip = clip == lastClip;
    if (isSameClip && clipVoice && clipVoice->IsPaused()) {
        clipVoice->Play();
        return;
    }
    // If this ends a pause but the clip isn't paused, the clip had already ended, and stays silent.
    const bool hadEndedBeforePause = isSameClip && endsPause;
    if (!hadEndedBeforePause) StartClip();
}

void SoundSource::StartClip() {
    lastClip = clip;
    const double position = std::exchange(startPosition, 0);
    clipVoice.emplace(clip, position, loop);
    fadeInVolume = group == SoundGroup::Music ? 0 : 1; // only music fades in
    UpdateVoice(*clipVoice, fadeInVolume);
    clipVoice->Play();
}

void SoundSource::PlayAfter(double seconds) { playTime = Clock::UnscaledTime() + seconds; }

void SoundSource::PlayOnce(const Asset<SoundClip>& extraClip, float volumeOfClip) {
    if (!extraClip || !IsActive()) return;
    if (group == SoundGroup::Voice) StopAllSpeech();
    oneShots.push_back({Voice(extraClip, /*position=*/0, /*loop=*/false), volumeOfClip});
    UpdateVoice(oneShots.back().voice, volumeOfClip);
    oneShots.back().voice.Play();
}

// Only one voice speaks at a time. Paused speech stays, since it may resume later.
void SoundSource::StopAllSpeech() {
    for (SoundSource* source : active) {
        if (source->group != SoundGroup::Voice) continue;
        if (source->clipVoice && source->clipVoice->IsPlaying()) source->clipVoice.reset();
        std::erase_if(source->oneShots, [](const OneShot& oneShot) { return oneShot.voice.IsPlaying(); });
    }
}

void SoundSource::Pause() {
    playTime.reset();
    if (clipVoice) clipVoice->Pause();
    for (OneShot& oneShot : oneShots) oneShot.voice.Pause();
}

void SoundSource::Stop() {
    clipVoice.reset();
    oneShots.clear();
    playTime.reset();
    startPosition = 0;
}

bool SoundSource::IsPlaying() const {
    return (clipVoice && clipVoice->IsPlaying()) ||
           std::ranges::any_of(oneShots, [](const OneShot& oneShot) { return oneShot.voice.IsPlaying(); });
}

double SoundSource::Position() const {
    return clipVoice && !clipVoice->IsOver() ? clipVoice->Position() : startPosition;
}

void SoundSource::SetPosition(double seconds) {
    if (clipVoice && !clipVoice->IsOver()) {
        // SetLoop comes first: near the end of a long clip, SetPosition already decodes what follows, which
        // depends on the loop.
        clipVoice->SetLoop(loop);
        clipVoice->SetPosition(seconds);
    }
    startPosition = seconds;
}

void SoundSource::Advance() {
    if (playTime && Clock::UnscaledTime() + Clock::Tolerance >= *playTime) Play();
    std::erase_if(oneShots, [](const OneShot& oneShot) { return oneShot.voice.IsOver(); });
    for (OneShot& oneShot : oneShots) UpdateVoice(oneShot.voice, oneShot.volume);
    if (clipVoice && clipVoice->IsOver()) clipVoice.reset();
    if (clipVoice) AdvanceClip();
}

void SoundSource::AdvanceClip() {
    if (clipVoice->IsPlaying()) startPosition = 0; // already used by this clip, so the next Play starts over
    UpdateVoice(*clipVoice, fadeInVolume);
    fadeInVolume = std::min(fadeInVolume + float(Clock::UnscaledFrameLength() / QuickFade), 1.f);
    clipVoice->SetLoop(loop);
}

float SoundSource::EffectiveVolume() const {
    const float share = group == SoundGroup::Voice ? 1 : backgroundVolume;
    return volume * share * Mixer::VolumeOf(group);
}

void SoundSource::UpdateVoice(Voice& voice, float volumeOfClip) const {
    voice.SetVolume(volumeOfClip * EffectiveVolume());
    voice.SetPitch(pitch);
    voice.Advance();
}
