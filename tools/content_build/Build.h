// Build: makes all that the app loads from what people write, and only what has changed.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <vector>

// Turns folders of sources into what the app loads, as if they were one. Makes only what has changed, on all
// cores, and removes what no longer has a source; makes all if the program has changed, which is told by its
// own files. Returns whether all is whole; what is broken is told on the error stream.
bool BuildContent(const std::vector<std::filesystem::path>& sources, const std::filesystem::path& products,
                  const Inputs& program);
