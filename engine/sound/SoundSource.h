// Plays sounds for its object: its own clip, plus any number of others on top. In the Voice group, only one
// clip plays at a time: when one starts, all others stop, and everything else gets quieter. Music fades in,
// since it may start in mid-wave, and fades out when its scene ends.
#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Voice.h"

class SoundSource : public Component {
public:
    Asset<SoundClip> clip;
    float volume = 1; // 0 to 1; this and the pitch can change every frame
    float pitch = 1;
    bool loop = false;
    bool playsAtStart = false; // whenever its object becomes active
    SoundGroup group = SoundGroup::Sfx;

    // Starts at the position that was set, or resumes everything after a pause. Without a clip, it can only
    // resume what PlayOnce has started.
    void Play();
    void PlayAfter(double seconds);
    // Plays a clip once, on top of anything already playing.
    void PlayOnce(const Asset<SoundClip>& extraClip, float volumeOfClip = 1);
    void Pause();
    void Stop();
    bool IsPlaying() const; // its clip or one of the others

    double Position() const; // in its clip, in seconds
    void SetPosition(double seconds);

    void Fields(Archive& archive) override;

protected:
    void Enabled() override;
    void Disabled() override;

private:
    struct OneShot { // started by PlayOnce
        Voice voice;
        float volume;
    };
    static void AdvanceAll();
    static void UpdateBackgroundVolume();
    static const class StepHook advance;
    void Advance();
    void AdvanceClip();
    void PlayClip(bool endsPause);
    void StartClip();
    static void StopAllSpeech();
    float EffectiveVolume() const; // lower during speech; includes its group's mixer level
    void UpdateVoice(Voice& voice, float volumeOfClip) const;

    std::optional<Voice> clipVoice;
    Asset<SoundClip> lastClip; // of the last Play
    std::vector<OneShot> oneShots;
    double startPosition = 0;       // in the clip, for the next Play
    float fadeInVolume = 1;         // of the clip: music starts at 0 and quickly rises to 1
    std::optional<double> playTime; // set by PlayAfter: when to call Play
    static inline std::vector<SoundSource*> active;
    static inline float backgroundVolume = 1; // of music and effects; lower while someone is speaking
};
