// Trees of styled boxes with the places that a browser gave them, to hold our own layout against.
#pragma once

#include <string>
#include <vector>

struct LayoutCase {
    std::string name;       // or its number, from 1
    std::string difference; // the first box that lies elsewhere; empty if all agree within half a point
};

// Lays out every tree of a file. A file that cannot be read throws an error with a plain sentence.
std::vector<LayoutCase> CheckLayoutCases(const std::string& file);
