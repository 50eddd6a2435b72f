#include "engine/device/Language.h"

#include "engine/device/Device.h"

#include <unicode/brkiter.h>
#include <unicode/coll.h>
#include <unicode/normalizer2.h>
#include <unicode/translit.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <stdexcept>

using namespace icu;

namespace {

// For calls that only fail if the library's own data is missing.
struct Checked {
    UErrorCode error = U_ZERO_ERROR;
    operator UErrorCode&() { return error; }
    ~Checked() noexcept(false) {
        if (U_FAILURE(error)) throw std::runtime_error(std::string("language data: ") + u_errorName(error));
    }
};

Locale Own() { return Locale::createFromName(Device::I().Locale().c_str()); }
UnicodeString From(std::string_view text) {
    return UnicodeString::fromUTF8(StringPiece(text.data(), int32_t(text.size())));
}
std::string Utf8(const UnicodeString& text) {
    std::string result;
    text.toUTF8String(result);
    return result;
}

} // namespace

std::string Language::Name() {
    UnicodeString name;
    return Utf8(Own().getDisplayLanguage(Locale::getEnglish(), name));
}

int Language::Compare(std::string_view a, std::string_view b) {
    std::unique_ptr<Collator> collator;
    {
        Checked status;
        collator.reset(Collator::createInstance(Own(), status));
        collator->setAttribute(UCOL_NUMERIC_COLLATION, UCOL_ON, status);
    }
    return collator->compare(From(a), From(b));
}

std::string Language::Upper(std::string_view text) { return Utf8(From(text).toUpper(Locale::getEnglish())); }
std::string Language::UpperName(std::string_view name) { return Utf8(From(name).toUpper(Own())); }

std::string Language::JoinAccents(std::string_view text) {
    Checked status;
    return Utf8(Normalizer2::getNFCInstance(status)->normalize(From(text), status));
}

std::u32string Language::CodePoints(std::string_view text) {
    UnicodeString source = From(text);
    std::u32string points;
    for (int32_t at = 0; at < source.length(); at = source.moveIndex32(at, 1))
        points += char32_t(source.char32At(at));
    return points;
}
std::string Language::FromCodePoints(std::u32string_view text) {
    UnicodeString result;
    for (char32_t point : text) result.append(UChar32(point));
    return Utf8(result);
}
bool Language::IsAccent(char32_t letter) { return u_charType(UChar32(letter)) == U_NON_SPACING_MARK; }
bool Language::IsCapital(char32_t letter) { return u_isupper(UChar32(letter)); }
bool Language::IsBlank(char32_t letter) { return u_isUWhiteSpace(UChar32(letter)); }
bool Language::IsInWord(char32_t letter) {
    return u_isalnum(UChar32(letter)) || IsAccent(letter) || letter == U'\'' || letter == U'’';
}

std::string Language::InLatinLetters(std::string_view text) {
    // Creating the first Transliterator takes longer than a frame.
    const auto isPlain = [](char byte) { return static_cast<unsigned char>(byte) < 0x80; };
    if (std::ranges::all_of(text, isPlain)) return std::string(text);
    std::unique_ptr<Transliterator> plain;
    {
        Checked status;
        plain.reset(Transliterator::createInstance("Latin-ASCII", UTRANS_FORWARD, status));
    }
    UnicodeString letters = From(text);
    plain->transliterate(letters);
    return Utf8(letters);
}

std::string Language::Trim(std::string_view text) {
    const std::u32string letters = CodePoints(text);
    const auto begin = std::ranges::find_if_not(letters, IsBlank);
    const auto end = std::find_if_not(letters.rbegin(), std::reverse_iterator(begin), IsBlank).base();
    return FromCodePoints({begin, end});
}

std::string Language::Truncate(std::string_view text, int most) {
    UnicodeString source = From(text);
    std::unique_ptr<BreakIterator> characters;
    {
        Checked status;
        characters.reset(BreakIterator::createCharacterInstance(Own(), status));
    }
    characters->setText(source);
    int32_t end = characters->next(most);
    return end == BreakIterator::DONE ? std::string(text) : Utf8(source.tempSubString(0, end));
}

std::string Language::SystemLocale() { return Locale::getDefault().getName(); }
