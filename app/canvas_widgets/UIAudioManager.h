// UIAudioManager: plays short sounds for pages, named after what has happened:
// UIAudioManager::Instance()->PlayClip(UIAudioManagerClip::NavigateBack).
#pragma once

#include "app/base/Singleton.h"

class SoundSource;

ENUM(UIAudioManagerClip, CelebrateSimple, CelebrateDecoration, NavigateBack, NavigateForward, ToggleOn,
     ToggleOff, Loading, TapDown, HoverTap)

class UIAudioManager : public Singleton<UIAudioManager> {
public:
    static Ref<UIAudioManager> Instance(); // created on first use; survives scene changes

    float volume = 0.8f; // for calls that don't pass their own

    void PlayClip(UIAudioManagerClip clip) { PlayClip(clip, volume); }
    void PlayClip(UIAudioManagerClip clip, float volumeOfClip);

private:
    void Created() override;

    Ref<SoundSource> source;
};
