// Small assets that configure the sound and word games.
#pragma once

#include "engine/assets/DataAsset.h"

// Whether a child traces letters, words or both in the game Space Trace. Lessons are indices, and chances are
// in percent.
struct DozuzAvivuConfigurationSO : DataAsset {
    int halfLettersUpToLesson = 9; // before it, only the first half of the letters, roughly
    int onlyLettersUpToLesson = 32;
    int onlyWordsAfterLesson = 49;
    float chanceOfLetterInsteadOfWord = 45; // while there are both
    float capitalLetterChance = 15;
    // The game ignores the next two.
    int doubleLetterAfterLesson = 9;
    float doubleLetterChance = 8;

    void Fields(Archive& archive) override;
};

ENUM(Phoneme, None, AShort, ALong, B, C, Ch, D, EShort, ELong, Er, F, G, H, IShort, ILong, J, K, L, M, N,
     OShort, OLong, P, Q, R, S, Sh, T, Th, UShort, ULong, V, W, X, Y, Z)

struct PhonemeSO : DataAsset {
    Phoneme m_Phoneme = Phoneme::None;
    // Letters that sound alike at the beginning, in the middle and at the end of a word.
    std::vector<Asset<PhonemeSO>> m_SimilarBeginningPhonemes, m_SimilarMiddlePhonemes,
        m_SimilarEndingPhonemes;
    std::string m_PhonemeAudio, m_PhonemeLoopAudio; // clips; in the second one, the sound is held

    void Fields(Archive& archive) override;
};

struct WordSO : DataAsset {
    std::string m_Word;
    std::string m_Sprite, m_Audio;
    Asset<PhonemeSO> m_BeginningPhoneme, m_MiddlePhoneme, m_EndingPhoneme;

    void Fields(Archive& archive) override;
};

struct PhonemeWordListSO : DataAsset {
    Asset<PhonemeSO> m_PhonemeData;
    std::vector<Asset<WordSO>> m_WordList;

    void Fields(Archive& archive) override;
};
