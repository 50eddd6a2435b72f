#include "engine/base/Nearest.h"

#include "engine/base/Text.h"

#include <fmt/format.h>

#include <algorithm>

// The edit distance: how many letters to add, remove, change or swap.
static size_t Distance(std::string_view a, std::string_view b) {
    std::vector<std::vector<size_t>> steps(a.size() + 1, std::vector<size_t>(b.size() + 1));
    for (size_t i = 0; i <= a.size(); ++i)
        for (size_t j = 0; j <= b.size(); ++j) {
            if (i == 0 || j == 0) {
                steps[i][j] = i + j;
                continue;
            }
            const size_t changed = steps[i - 1][j - 1] + (a[i - 1] != b[j - 1]);
            steps[i][j] = std::min({changed, steps[i - 1][j] + 1, steps[i][j - 1] + 1});
            if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                steps[i][j] = std::min(steps[i][j], steps[i - 2][j - 2] + 1);
        }
    return steps.back().back();
}

std::string ButNearest(std::string_view misspelled, const std::vector<std::string>& names) {
    const std::string word = LowerAscii(misspelled);
    if (word.empty()) return "";
    const size_t farthest = std::min(1 + word.size() / 4, word.size() - 1);
    std::pair least(farthest + 1, size_t(0)); // ties go to the longer matching start
    const std::string* nearest = nullptr;
    for (auto& name : names) {
        const std::string other = LowerAscii(name);
        const auto alike = size_t(std::ranges::mismatch(word, other).in1 - word.begin());
        const std::pair distance(Distance(word, other), word.size() - alike);
        if (distance >= least) continue;
        least = distance;
        nearest = &name;
    }
    return nearest ? fmt::format(", but '{}'", *nearest) : "";
}
