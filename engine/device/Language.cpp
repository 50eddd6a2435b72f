#include "engine/device/Language.h"

#include "engine/device/Device.h"

#include <unicode/brkiter.h>
#include <unicode/coll.h>
#include <unicode/normalizer2.h>
#include <unicode/translit.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

using namespace icu;

namespace {

// For calls that only fail if the library's own data is missing.
void Check(UErrorCode status) {
    if (U_FAILURE(status)) throw std::runtime_error(std::string("language data: ") + u_errorName(status));
}

Locale DeviceLocale() { return Locale::createFromName(Device::I().Locale().c_str()); }

UnicodeString Utf16(std::string_view text) {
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
    return Utf8(DeviceLocale().getDisplayLanguage(Locale::getEnglish(), name));
}

int Language::Compare(std::string_view a, std::string_view b) {
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<Collator> collator(Collator::createInstance(DeviceLocale(), status));
    Check(status);
    collator->setAttribute(UCOL_NUMERIC_COLLATION, UCOL_ON, status); // "Class 2" before "Class 10"
    Check(status);
    return collator->compare(Utf16(a), Utf16(b));
}

std::string Language::Upper(std::string_view text) { return Utf8(Utf16(text).toUpper(Locale::getEnglish())); }
std::string Language::UpperName(std::string_view name) { return Utf8(Utf16(name).toUpper(DeviceLocale())); }

std::string Language::JoinAccents(std::string_view text) {
    UErrorCode status = U_ZERO_ERROR;
    const Normalizer2* normalizer = Normalizer2::getNFCInstance(status);
    Check(status);
    const UnicodeString joined = normalizer->normalize(Utf16(text), status);
    Check(status);
    return Utf8(joined);
}

std::u32string Language::CodePoints(std::string_view text) {
    const UnicodeString source = Utf16(text);
    std::u32string points;
    for (int32_t index = 0; index < source.length(); index = source.moveIndex32(index, 1))
        points += char32_t(source.char32At(index));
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

std::string Language::SimplifyLatinLetters(std::string_view text) {
    // Most names need no change, and creating the first Transliterator can take longer than a frame.
    const auto isAscii = [](char byte) { return static_cast<unsigned char>(byte) < 0x80; };
    if (std::ranges::all_of(text, isAscii)) return std::string(text);

    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<Transliterator> transliterator(
        Transliterator::createInstance("Latin-ASCII", UTRANS_FORWARD, status));
    Check(status);
    UnicodeString letters = Utf16(text);
    transliterator->transliterate(letters);
    return Utf8(letters);
}

std::string Language::Trim(std::string_view text) {
    const std::u32string letters = CodePoints(text);
    size_t begin = 0, end = letters.size();
    while (begin < end && IsBlank(letters[begin])) ++begin;
    while (begin < end && IsBlank(letters[end - 1])) --end;
    return FromCodePoints(letters.substr(begin, end - begin));
}

std::string Language::Truncate(std::string_view text, int maxLength) {
    const UnicodeString source = Utf16(text); // outlives the iterator that refers to it
    UErrorCode status = U_ZERO_ERROR;
    const std::unique_ptr<BreakIterator> characters(
        BreakIterator::createCharacterInstance(DeviceLocale(), status));
    Check(status);
    characters->setText(source);
    const int32_t end = characters->next(maxLength);
    const bool isShorter = end == BreakIterator::DONE;
    if (isShorter) return std::string(text);
    return Utf8(source.tempSubString(0, end));
}

std::string Language::SystemLocale() { return Locale::getDefault().getName(); }
