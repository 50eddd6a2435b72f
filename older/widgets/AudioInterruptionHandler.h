// AudioInterruptionHandler: resumes looping sounds, such as music, after a call or a visit to another app.
#pragma once

#include "app/base/Singleton.h"
#include "engine/sound/SoundSource.h"

class AudioInterruptionHandler : public Singleton<AudioInterruptionHandler> {
    struct AudioSourceState {
        Ref<SoundSource> Source;
        Asset<SoundClip> Clip;
        double Time;
    };

    void Created() override;
    void Interrupt(bool isInterrupted); // can be called repeatedly for the same interruption
    void Capture();
    Routine Resume();

    std::vector<AudioSourceState> capturedStates;
    bool isPaused = false;
    TaskHandle resuming;
};
