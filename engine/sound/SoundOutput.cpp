#include "engine/sound/SoundOutput.h"

#include "engine/sound/SoundDevice.h"

void SoundOutput::Prepare() { SoundDevice::I(); }

void SoundOutput::Restart() {
    if (SoundDevice::open) SoundDevice::open->Restart();
}

void SoundOutput::Listen(Listener listener) {
    if (listener || SoundDevice::open) SoundDevice::I().Listen(std::move(listener));
}

void SoundOutput::Forget(const SoundClip& clip) {
    if (SoundDevice::open) SoundDevice::open->Forget(clip);
}
