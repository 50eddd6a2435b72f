// Compares our layout with the boxes that a browser computed for the same trees.
#include "tests/engine/ui/LayoutCases.h"

#include <fmt/format.h>

#include <exception>

int main(int count, char** arguments) {
    if (count != 2) {
        fmt::print(stderr, "Name one file of layout cases.\n");
        return 1;
    }
    try {
        std::vector<LayoutCase> cases = CheckLayoutCases(arguments[1]);
        size_t agree = 0;
        for (const LayoutCase& tree : cases)
            if (tree.difference.empty())
                agree++;
            else
                fmt::print("{}: {}\n", tree.name, tree.difference);
        fmt::print("{} of {} agree\n", agree, cases.size());
        return agree * 100 >= cases.size() * 95 ? 0 : 1;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
