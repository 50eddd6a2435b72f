#include "app/curriculum/GameConfiguration.h"

DATA_ASSET(DozuzAvivuConfigurationSO)
DATA_ASSET(PhonemeSO)
DATA_ASSET(WordSO)
DATA_ASSET(PhonemeWordListSO)

void DozuzAvivuConfigurationSO::Fields(Archive& archive) {
    EACH_FIELD(archive, halfLettersUpToLesson, onlyLettersUpToLesson, onlyWordsAfterLesson,
               chanceOfLetterInsteadOfWord, capitalLetterChance, doubleLetterAfterLesson, doubleLetterChance);
}

void PhonemeSO::Fields(Archive& archive) {
    EACH_FIELD(archive, m_Phoneme, m_SimilarBeginningPhonemes, m_SimilarMiddlePhonemes,
               m_SimilarEndingPhonemes, m_PhonemeAudio, m_PhonemeLoopAudio);
}

void WordSO::Fields(Archive& archive) {
    EACH_FIELD(archive, m_Word, m_Sprite, m_Audio, m_BeginningPhoneme, m_MiddlePhoneme, m_EndingPhoneme);
}

void PhonemeWordListSO::Fields(Archive& archive) { EACH_FIELD(archive, m_PhonemeData, m_WordList); }
