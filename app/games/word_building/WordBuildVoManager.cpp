#include "app/games/word_building/WordBuildVoManager.h"

#include "app/media/WordVoice.h"
#include "app/qvui/events/WordBuildingEvents.h"

COMPONENT(WordBuildVoManager)

void WordBuildVoManager::Fields(Archive& archive) { EACH_FIELD(archive, voSource, duplicateWordVoDelay); }

void WordBuildVoManager::Created() {
    WordBuildingEvents::FoundWordTapped.Add(*this,
                                            [this](const std::string& word) { OnFoundWordTapped(word); });
}

void WordBuildVoManager::PlayClip(const Asset<SoundClip>& clip, float volume) {
    voSource->Stop();
    voSource->PlayOnce(clip, volume);
}

void WordBuildVoManager::LoadAndPlayWordVo(const std::string& word) { PlayClip(FindWordVoice(word)); }

void WordBuildVoManager::PlayDuplicateWordVo(const std::string& word) {
    duplicateWord.Stop();
    duplicateWord = After(duplicateWordVoDelay, [this, word] { LoadAndPlayWordVo(word); });
}

void WordBuildVoManager::OnFoundWordTapped(const std::string& word) {
    constexpr float volume = 0.45f;
    PlayClip(Resources::Load<SoundClip>("Sounds/WordDefinitions/" + word + "_definition"), volume);
}

void WordBuildVoManager::StopAllVo() {
    duplicateWord.Stop();
    voSource->Stop();
}
