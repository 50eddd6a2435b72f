#include "app/curriculum/BookColors.h"

#include "engine/base/Log.h"

#include <array>

namespace {
constexpr std::array pageClasses = {
    "",
    "book--peach-light",
    "book--peach",
    "book--rose-light",
    "book--rose",
    "book--pink-light",
    "book--pink",
    "book--lavender-light",
    "book--lavender",
    "book--sky-light",
    "book--sky",
    "book--mint-light",
    "book--mint",
    "book--purple",
    "book--green",
    "book--table-color",
};

struct Cover {
    const char *coverClass, *cellClass;
    Color color;
};
// The colors match the style classes used on the shelf.
constexpr std::array covers = {
    Cover{"", "", {1, 0, 1, 1}},
    Cover{"book__cover--blue", "book-cell--blue", Color::Bytes(31, 103, 150)},
    Cover{"book__cover--magenta", "book-cell--magenta", Color::Bytes(191, 65, 64)},
    Cover{"book__cover--green", "book-cell--green", Color::Bytes(29, 115, 87)},
    Cover{"book__cover--yellow", "book-cell--yellow", Color::Bytes(229, 147, 47)},
};

// Returns the entry for a value, or the first one, which means no color.
template <class T, class E> const typename T::value_type& Find(const T& table, E color, const char* kind) {
    if (size_t(color) < table.size()) return table[size_t(color)];
    Log::Error("{} color not found in dictionary: {}", kind, EnumName(color));
    return table[0];
}
} // namespace

std::string BookColors::ConvertPageColorEnumToClassName(BookPageColor color) {
    return Find(pageClasses, color, "Page");
}
std::string BookColors::ConvertCoverColorEnumToClassName(BookCoverColor color) {
    return Find(covers, color, "Cover").coverClass;
}
std::string BookColors::ConvertCoverColorEnumToCellClassName(BookCoverColor color) {
    return Find(covers, color, "Cell").cellClass;
}
Color BookColors::ConvertCoverColorEnumToColor(BookCoverColor color) {
    return Find(covers, color, "Cover").color;
}
