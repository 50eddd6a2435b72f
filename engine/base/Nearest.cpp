#include "engine/base/Nearest.h"

#include "engine/base/Text.h"

#include <fmt/format.h>

#include <algorithm>

// How many letters to add, remove, change or swap to turn one word into the other (the restricted
// Damerau-Levenshtein distance).
static size_t EditDistance(std::string_view a, std::string_view b) {
    // distances[i][j] is between the first i letters of `a` and the first j letters of `b`.
    std::vector<std::vector<size_t>> distances(a.size() + 1, std::vector<size_t>(b.size() + 1));
    for (size_t i = 0; i <= a.size(); ++i) distances[i][0] = i;
    for (size_t j = 0; j <= b.size(); ++j) distances[0][j] = j;
    for (size_t i = 1; i <= a.size(); ++i)
        for (size_t j = 1; j <= b.size(); ++j) {
            const size_t removed = distances[i - 1][j] + 1;
            const size_t added = distances[i][j - 1] + 1;
            const size_t changed = distances[i - 1][j - 1] + (a[i - 1] == b[j - 1] ? 0 : 1);
            distances[i][j] = std::min({removed, added, changed});
            const bool areSwapped = i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1];
            if (areSwapped) distances[i][j] = std::min(distances[i][j], distances[i - 2][j - 2] + 1);
        }
    return distances.back().back();
}

std::string NearestNameHint(std::string_view misspelled, const std::vector<std::string>& names) {
    const std::string word = LowerAscii(misspelled);
    if (word.empty()) return "";
    // Long words may have more mistakes, but at least one letter must be right.
    const size_t maxDistance = std::min(1 + word.size() / 4, word.size() - 1);
    const std::string* nearest = nullptr;
    std::pair<size_t, size_t> lowestRank;
    for (auto& name : names) {
        const std::string candidate = LowerAscii(name);
        const size_t distance = EditDistance(word, candidate);
        if (distance > maxDistance) continue;
        // Of two names at the same distance, the one that starts more like the word is nearer.
        const auto sharedStart = size_t(std::ranges::mismatch(word, candidate).in1 - word.begin());
        const std::pair rank(distance, word.size() - sharedStart);
        if (nearest && rank >= lowestRank) continue;
        nearest = &name;
        lowestRank = rank;
    }
    return nearest ? fmt::format(", but '{}'", *nearest) : "";
}
