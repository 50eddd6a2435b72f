#pragma once
#include <filesystem>

// Turns a folder of sources into what the app loads. Makes only what has changed, on all cores, and removes
// what no longer has a source. Returns whether all is whole; what is broken is told on the error stream.
bool BuildContent(const std::filesystem::path& sources, const std::filesystem::path& products);
