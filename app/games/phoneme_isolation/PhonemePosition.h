// PhonemePosition: where in a word to listen for a sound.
#pragma once

#include "app/curriculum/GameConfiguration.h"

ENUM(PhonemePosition, Beginning, Middle, End)

inline const Asset<PhonemeSO>& PhonemeAt(const WordSO& word, PhonemePosition position) {
    return position == PhonemePosition::Beginning ? word.m_BeginningPhoneme
           : position == PhonemePosition::Middle  ? word.m_MiddlePhoneme
                                                  : word.m_EndingPhoneme;
}
