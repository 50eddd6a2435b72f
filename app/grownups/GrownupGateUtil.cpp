#include "app/grownups/GrownupGateUtil.h"

#include <set>

const std::array<std::string, 100>& GrownupGateUtil::NumbersSpelled() {
    static const std::array<std::string, 100> all = [] {
        constexpr std::array small{"zero",    "one",     "two",       "three",    "four",
                                   "five",    "six",     "seven",     "eight",    "nine",
                                   "ten",     "eleven",  "twelve",    "thirteen", "fourteen",
                                   "fifteen", "sixteen", "seventeen", "eighteen", "nineteen"};
        constexpr std::array tens{"twenty", "thirty",  "forty",  "fifty",
                                  "sixty",  "seventy", "eighty", "ninety"};
        std::array<std::string, 100> spelled;
        for (size_t n = 0; n < spelled.size(); ++n) {
            spelled[n] = n < small.size() ? small[n] : tens[n / 10 - 2];
            if (n > 20 && n % 10) spelled[n] += std::string("-") + small[n % 10];
        }
        return spelled;
    }();
    return all;
}

bool GrownupGateUtil::IsNumberWordCombinationValid(const std::vector<int>& keypadButtonNumberValues,
                                                   const std::vector<int>& correctKeypadButtonIndices,
                                                   bool isSimple) {
    size_t characters = 0;
    std::set<int> decades;
    for (int key : correctKeypadButtonIndices) {
        int number = keypadButtonNumberValues[size_t(key)];
        characters += NumbersSpelled()[size_t(number)].size();
        decades.insert(number / 10);
    }
    const bool doWordsFit = characters <= MaximumCombinedNumberWordCharacterCount;
    // Without this condition, the gate could ask for similar numbers, such as 41, 42 and 43.
    const bool areDecadesDifferent = decades.size() == correctKeypadButtonIndices.size();
    return doWordsFit && (isSimple || areDecadesDifferent); // simple gates only use the numbers 1 to 9
}
