// PhonemePosition: where in a word to listen for a sound.
#pragma once

#include "app/curriculum/GameConfiguration.h"

ENUM(PhonemePosition, Beginning, Middle, End)

inline const Asset<PhonemeSO>& PhonemeAt(const WordSO& word, PhonemePosition position) {
    if (position == PhonemePosition::Beginning) return word.m_BeginningPhoneme;
    if (position == PhonemePosition::Middle) return word.m_MiddlePhoneme;
    return word.m_EndingPhoneme;
}
