#include "engine/sound/SoundSource.h"

#include "engine/base/Clock.h"
#include "engine/base/MainLoop.h"
#include "engine/scene/Object.h"

COMPONENT(SoundSource)

const StepHook SoundSource::advance(Step::EndOfFrame, &SoundSource::AdvanceAll);

void SoundSource::AdvanceAll() {
    for (SoundSource* source : active) source->Advance();
}

void SoundSource::Fields(Archive& archive) {
    archive("clip", clip);
    archive("volume", volume);
    archive("pitch", pitch);
    archive("loop", loop);
    archive("playsAtStart", playsAtStart);
    archive("group", group);
}

void SoundSource::Enabled() {
    active.push_back(this);
    if (playsAtStart) Play();
}

void SoundSource::Disabled() {
    std::erase(active, this);
    Stop();
}

void SoundSource::Play() {
    playsAt.reset();
    if (!IsActive()) return;
    bool goesOn = false;
    for (Once& once : others)
        if (once.voice.IsPaused()) {
            once.voice.Play();
            goesOn = true;
        }
    if (!clip) return;
    if (clip == begun && own && own->IsPaused()) return own->Play();
    if (clip == begun && goesOn) return; // it was over before the pause
    begun = clip;
    own.emplace(clip, std::exchange(start, 0), loop);
    Adjust(*own, 1);
    own->Play();
}

void SoundSource::PlayAfter(double seconds) { playsAt = Clock::UnscaledTime() + seconds; }

void SoundSource::PlayOnce(const Asset<SoundClip>& once, float volumeOfClip) {
    if (!once || !IsActive()) return;
    others.push_back({Voice(once, 0, false), volumeOfClip});
    Adjust(others.back().voice, volumeOfClip);
    others.back().voice.Play();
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
        own->SetLoop(loop); // a long clip is decoded from there on
        own->SetPosition(seconds);
    }
    start = seconds;
}

void SoundSource::Advance() {
    if (playsAt && Clock::UnscaledTime() + 1e-9 >= *playsAt) Play();
    std::erase_if(others, [](const Once& once) { return once.voice.IsOver(); });
    for (Once& once : others) Adjust(once.voice, once.volume);
    if (own && own->IsOver()) own.reset();
    if (!own) return;
    if (own->IsPlaying()) start = 0;
    Adjust(*own, 1);
    own->SetLoop(loop);
}

void SoundSource::Adjust(Voice& voice, float volumeOfClip) const {
    voice.SetVolume(volume * volumeOfClip * Mixer::VolumeOf(group));
    voice.SetPitch(pitch);
    voice.GoOn();
}
