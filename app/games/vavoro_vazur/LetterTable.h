// LetterTable: the letters that come to the hungry cloud, how often, and the words that they turn into.
#pragma once

#include "app/media/WordVoice.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/LoadNamed.h"
#include "engine/draw/Picture.h"

struct LetterSpawnData {
    std::string letter;             // a small one
    int weight = 1;                 // how often it comes
    float capitalLetterChance = 24; // percent
    std::vector<std::string> words; // of which one comes out of the cloud; each has a picture and a voice

    void Fields(Archive& archive) {
        EACH_FIELD(archive, letter, weight, capitalLetterChance, words);
        for (auto& word : words)
            if (LoadNamed<Picture>(archive, "Lessons/Pictures/" + word))
                LoadNamed<SoundClip>(archive, SoundButtonData::GetPathOfWord(word));
    }
};

class LetterTable : public DataAsset {
public:
    std::vector<LetterSpawnData> letters; // the first one is that of the tutorial
    void Fields(Archive& archive) override { archive(Content, letters); }
};
