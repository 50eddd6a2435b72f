#pragma once
#include "tools/content_build/Sound.h"
#include <string_view>

// Has a text spoken. Text in [[ ]] is phonemes, as the CMU dictionary names them: "[[sh ih p]]". If some
// stand in ( ), only they are heard: "[[ah (z) ah]]" is a z that buzzes, as it does between vowels alone, and
// "[[(hh:0.7) ah]]" ends before the vowel sets in. Of "The word, (cat)." only the last word is heard, as
// clear as at the end of a sentence.
// "[[ah (z:0.2-0.8) ah]]" is the middle of that z, without its beginning and its end.
// "~1.2" at the end draws a text out, or hurries it, to 1.2 seconds.
// With a note, in waves a second, it is sung.
Sound Spoken(std::string_view text, double note = 0); // throws std::invalid_argument
void Speak(Job& job);
