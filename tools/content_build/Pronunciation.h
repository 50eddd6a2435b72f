// How a word is pronounced.
#pragma once

#include <string>
#include <vector>

// "cat" gives k, ae, t, named as in the CMU dictionary.
std::vector<std::string> Phonemes(const std::string& word);
bool IsVowel(const std::string& phoneme);
