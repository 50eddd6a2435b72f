// UIAudioManager: the short sounds of pages, by what has happened:
// UIAudioManager::Instance()->PlayClip(UIAudioManagerClip::NavigateBack).
#pragma once

#include "app/base/Singleton.h"

class SoundSource;

ENUM(UIAudioManagerClip, CelebrateSimple, CelebrateDecoration, NavigateBack, NavigateForward, ToggleOn,
     ToggleOff, Loading, TapDown, HoverTap)

class UIAudioManager : public Singleton<UIAudioManager> {
public:
    static Ref<UIAudioManager> Instance(); // made on first use, and stays when scenes change

    float volume = 0.8f; // unless a call names another one

    void PlayClip(UIAudioManagerClip clip) { PlayClip(clip, volume); }
    void PlayClip(UIAudioManagerClip clip, float volumeOfClip);

private:
    void Created() override;

    Ref<SoundSource> source;
};
