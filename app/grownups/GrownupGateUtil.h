// GrownupGateUtil: the numbers that the gate asks for, in words.
#pragma once

#include <array>
#include <string>
#include <vector>

struct GrownupGateUtil {
    static constexpr size_t MaximumCombinedNumberWordCharacterCount = 30; // as many as fit beside one another

    static const std::array<std::string, 100>& NumbersSpelled(); // "zero" to "ninety-nine"

    // Whether the numbers of these keys can be asked for: their words fit, and unless they are simple ones
    // no two of them begin alike.
    static bool IsNumberWordCombinationValid(const std::vector<int>& keypadButtonNumberValues,
                                             const std::vector<int>& correctKeypadButtonIndices,
                                             bool isSimple);
};
