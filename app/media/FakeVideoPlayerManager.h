// FakeVideoPlayerManager: plays what is said in a slide show and keeps its time. To the page it is a player
// as any other, though there is no film.
#pragma once

#include "app/media/PagePlayer.h"
#include "engine/sound/SoundSource.h"

class FakeVideoPlayerManager : public PagePlayer {
public:
    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Frame() override;

    void ResetVideoTime();
    void PlayAudio();
    void PauseAudio();
    void StopAudio();
    void SetClip(const Asset<SoundClip>& clip);
    void OnPlaySfx(const Asset<SoundClip>& clip);

    Ref<SoundSource> audioSource, sfxAudioSource; // the second one may be absent
    float videoTime = 0, videoDuration = 0;       // in seconds
    bool playing = false;
    bool speakingPaused = false; // the voice was speaking as the pause began, and goes on after it
};
