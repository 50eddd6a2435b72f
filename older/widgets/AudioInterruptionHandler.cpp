#include "older/widgets/AudioInterruptionHandler.h"

#include "engine/base/Log.h"
#include "engine/scene/Scenes.h"
#include "engine/sound/SoundOutput.h"

COMPONENT(AudioInterruptionHandler)

void AudioInterruptionHandler::Created() {
    Singleton::Created();
    if (!IsCurrentInstance()) return;
    GetObject()->SurviveLoads();
    MainLoop::BackgroundEntered.Add(*this, [this](bool entered) { Interrupt(entered); });
    MainLoop::FocusChanged.Add(*this, [this](bool gained) { Interrupt(!gained); });
}

void AudioInterruptionHandler::Interrupt(bool isInterrupted) {
    if (isPaused == isInterrupted) return;
    isPaused = isInterrupted;
    resuming.Stop();
    if (isInterrupted)
        Capture();
    else
        resuming = Start(Resume());
}

void AudioInterruptionHandler::Capture() {
    capturedStates.clear();
    for (auto& source : Scenes::FindAll<SoundSource>())
        if (source->IsPlaying() && source->loop && source->clip)
            capturedStates.push_back({source, source->clip, source->Position()});
    Log::Info("[AudioInterruptionHandler] Captured {} playing audio sources", capturedStates.size());
}

Routine AudioInterruptionHandler::Resume() {
    co_await NextFrame(); // if the app is interrupted again at once, this routine is stopped here
    if (capturedStates.empty()) co_return;
    SoundOutput::Restart();
    co_await NextFrame(); // lets the loudspeakers begin to restart, which happens in the background
    int resumed = 0;
    for (auto& state : std::exchange(capturedStates, {})) {
        if (!state.Source || state.Source->clip != state.Clip) continue;
        const double lastPosition = state.Clip->Length() - 0.01;
        state.Source->SetPosition(std::clamp(state.Time, 0., lastPosition));
        state.Source->Play();
        ++resumed;
    }
    Log::Info("[AudioInterruptionHandler] Resumed {} audio sources", resumed);
}
