#include "tools/content_build/Pronunciation.h"

#include "engine/base/Text.h"

#include <cctype>
#include <flite/flite.h>

#include <memory>

extern "C" cst_lexicon* cmu_lex_init();

std::vector<std::string> Phonemes(const std::string& word) {
    static const cst_lexicon* const dictionary = cmu_lex_init();
    const std::unique_ptr<cst_val, void (*)(cst_val*)> spoken(
        lex_lookup(dictionary, LowerAscii(word).c_str(), nullptr, nullptr), delete_val);
    std::vector<std::string> phonemes;
    for (const cst_val* next = spoken.get(); next; next = val_cdr(next)) {
        phonemes.emplace_back(val_string(val_car(next)));
        if (isdigit(phonemes.back().back())) phonemes.back().pop_back(); // the stress marker
    }
    return phonemes;
}

bool IsVowel(const std::string& phoneme) {
    return std::string_view("aeiou").find(phoneme[0]) != std::string_view::npos;
}
