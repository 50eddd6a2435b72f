// WordBuildVoManager: says the words that are built, and what they mean. Each clip cuts off the one before.
#pragma once

#include "engine/scene/Script.h"
#include "engine/sound/SoundSource.h"

class WordBuildVoManager : public Script {
public:
    void PlayClip(const Asset<SoundClip>& clip, float volume = 1);
    void LoadAndPlayWordVo(const std::string& word);
    void PlayDuplicateWordVo(const std::string& word); // after a short pause
    void StopAllVo();

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void OnFoundWordTapped(const std::string& word); // explains the word

    Ref<SoundSource> voSource;
    float duplicateWordVoDelay = 0.3f;
    TaskHandle duplicateWord;
};
