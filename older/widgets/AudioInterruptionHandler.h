// AudioInterruptionHandler: sounds that loop, such as music, go on after a call or a look at another app.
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
    void Interrupt(bool isInterrupted); // one interruption is told in several ways
    void Capture();
    Routine Resume();

    std::vector<AudioSourceState> capturedStates;
    bool isPaused = false;
    TaskHandle resuming;
};
