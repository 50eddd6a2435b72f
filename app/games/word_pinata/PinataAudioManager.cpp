#include "app/games/word_pinata/PinataAudioManager.h"

#include "app/game_kit/GameVisit.h"

COMPONENT(PinataAudioManager)

void PinataAudioManager::Fields(Archive& archive) {
    Singleton::Fields(archive);
    EACH_FIELD(archive, soundEffects, sfxAudioSource, musicAudioSource, ambientAudioSource, voxAudioSource);
}

void PinataAudioManager::Started() {
    StartMusic();
    StartAmbience();
}

void PinataAudioManager::StartMusic() { GameVisit::PlayMusic(musicAudioSource); }
