#include "engine/sound/SoundOutput.h"

#include "engine/sound/SoundDevice.h"

void SoundOutput::Prepare() { SoundDevice::I(); }

void SoundOutput::Restart() {
    if (SoundDevice::current) SoundDevice::current->Restart();
}

void SoundOutput::Listen(Listener listener) {
    // The device isn't opened just to remove a listener.
    if (listener || SoundDevice::current) SoundDevice::I().Listen(std::move(listener));
}

void SoundOutput::Forget(const SoundClip& clip) {
    if (SoundDevice::current) SoundDevice::current->Forget(clip);
}
