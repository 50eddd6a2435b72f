// Build: converts the content sources into the files that the app loads.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <vector>

// Builds several source folders as if they were one, using all cores. Rebuilds only what has changed, or
// everything if one of the program's own files has, and removes products whose source is gone. Prints errors
// to standard error, and returns whether there were none.
bool BuildContent(const std::vector<std::filesystem::path>& sources, const std::filesystem::path& products,
                  const Inputs& program);
