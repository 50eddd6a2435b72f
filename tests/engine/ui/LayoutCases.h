// Trees of styled boxes with the positions computed by a browser, for comparison with our own layout.
#pragma once

#include <string>
#include <vector>

struct LayoutCase {
    std::string name;       // or its number, starting at 1
    std::string difference; // the first misplaced box; empty if all are within half a point
};

// Lays out every tree in a file. If the file can't be read, throws an error with a readable message.
std::vector<LayoutCase> CheckLayoutCases(const std::string& file);
