#include "engine/draw/ReadingOrder.h"

#include <unicode/ubidi.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <memory>

std::vector<uint8_t> ReadingOrder::Levels(std::string_view text) {
    constexpr uint8_t FirstByteOfHebrew = 0xD6; // the first right-to-left letters in Unicode
    const bool mayReadFromRight =
        std::ranges::any_of(text, [](char byte) { return uint8_t(byte) >= FirstByteOfHebrew; });
    if (!mayReadFromRight) return {};
    const auto letters = icu::UnicodeString::fromUTF8({text.data(), int32_t(text.size())});
    const std::unique_ptr<UBiDi, decltype(&ubidi_close)> order(ubidi_open(), &ubidi_close);
    UErrorCode error = U_ZERO_ERROR;
    // The text as a whole is English, even if it begins with a Hebrew or Arabic name.
    ubidi_setPara(order.get(), letters.getBuffer(), letters.length(), LeftToRight, nullptr, &error);
    if (U_FAILURE(error) || ubidi_getDirection(order.get()) == UBIDI_LTR) return {};

    std::vector<uint8_t> levels; // each byte gets the level of its letter
    for (int32_t i = 0; i < letters.length(); i = letters.moveIndex32(i, 1)) {
        const auto bytes = size_t(U8_LENGTH(letters.char32At(i)));
        levels.insert(levels.end(), bytes, ubidi_getLevelAt(order.get(), i));
    }
    levels.resize(text.size()); // the text may have been cut off in the middle of a character
    return levels;
}

std::vector<int32_t> ReadingOrder::FromLeft(const std::vector<uint8_t>& levels) {
    std::vector<int32_t> order(levels.size());
    ubidi_reorderVisual(levels.data(), int32_t(levels.size()), order.data());
    return order;
}
