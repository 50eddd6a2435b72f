// FakeVideoPlayerManager: plays a slide show's narration and keeps track of time. The page treats it like any
// other player, although there is no film. SlideShow sends it one clip after another with VideoPlayerEvents.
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

    Ref<SoundSource> audioSource, sfxAudioSource; // the second one is optional
    float videoTime = 0, videoDuration = 0;       // in seconds
    bool playing = false;
    bool isNarrationPaused = false; // the narration continues as soon as the slide show does
};
