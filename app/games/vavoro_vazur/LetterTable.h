// LetterTable: the letters that visit the hungry cloud, how often they come, and the words they turn into.
#pragma once

#include "app/media/WordVoice.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/LoadNamed.h"
#include "engine/draw/Picture.h"

struct LetterSpawnData {
    std::string letter;             // in lower case
    int weight = 1;                 // how likely it is to come
    float capitalLetterChance = 24; // percent
    std::vector<std::string> words; // one of them comes out of the cloud; each has a picture and a voice

    void Fields(Archive& archive) {
        EACH_FIELD(archive, letter, weight, capitalLetterChance, words);
        // Pictures and voices are loaded here only to report missing ones.
        for (auto& word : words)
            if (LoadNamed<Picture>(archive, "Lessons/Pictures/" + word))
                LoadNamed<SoundClip>(archive, SoundButtonData::GetPathOfWord(word));
    }
};

class LetterTable : public DataAsset {
public:
    std::vector<LetterSpawnData> letters; // the first one is for the tutorial
    void Fields(Archive& archive) override { archive(Content, letters); }
};
