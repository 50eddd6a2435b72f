// GrownupGateUtil: the numbers the gate asks for, written as words.
#pragma once

#include <array>
#include <string>
#include <vector>

struct GrownupGateUtil {
    static constexpr size_t MaximumCombinedNumberWordCharacterCount = 30; // as many as fit on one line

    static const std::array<std::string, 100>& NumbersSpelled(); // "zero" to "ninety-nine"

    // Whether the gate can ask for the numbers on these keys: their words fit and, unless the gate is a
    // simple one, no two begin with the same digit.
    static bool IsNumberWordCombinationValid(const std::vector<int>& keypadButtonNumberValues,
                                             const std::vector<int>& correctKeypadButtonIndices,
                                             bool isSimple);
};
