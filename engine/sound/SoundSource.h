// Plays sounds for its object: a clip of its own, and any number of others over it. Voices speak one at a
// time: as a source of their group begins, the others fall silent, and all else grows softer. Music fades in
// when it begins, perhaps in the middle of a wave, and away when its scene ends.
#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Voice.h"

class SoundSource : public Component {
public:
    Asset<SoundClip> clip;
    float volume = 1; // 0 to 1; this and the pitch may change in every frame
    float pitch = 1;
    bool loop = false;
    bool playsAtStart = false; // whenever its object becomes active
    SoundGroup group = SoundGroup::Sfx;

    // Begins at the position that was set, or goes on after a pause. Nothing happens without a clip.
    void Play();
    void PlayAfter(double seconds);
    // Plays a clip once, over all that sounds already.
    void PlayOnce(const Asset<SoundClip>& once, float volumeOfClip = 1);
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
    struct Once {
        Voice voice;
        float volume;
    };
    static void AdvanceAll();
    static void MakeRoomForVoices();
    static const class StepHook advance;
    void Advance();
    void HushVoices() const;
    float HeardVolume() const; // beside voices, and as the mixer has its group
    void Adjust(Voice& voice, float volumeOfClip) const;

    std::optional<Voice> own;
    Asset<SoundClip> begun; // the clip of the last Play
    std::vector<Once> others;
    double start = 0; // where the clip will begin
    float fadedIn = 1;
    std::optional<double> playsAt;
    static inline std::vector<SoundSource*> active;
    static inline float shareBesideVoices = 1;
};
