#pragma once
#include "tools/content_build/Sound.h"
#include <string_view>

// Has a text spoken. Text in [[ ]] is phonemes, as the CMU dictionary names them: "[[sh ih p]]". If some
// stand in ( ), only they are heard: "[[ah (z) ah]]" is a z that buzzes, as it does between vowels alone.
// "~1.2" at the end draws a text out, or hurries it, to 1.2 seconds.
Sound Spoken(std::string_view text); // throws std::invalid_argument
void Speak(Job& job);
