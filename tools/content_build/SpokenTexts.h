// SpokenTexts: everything the app says, and the recordings of it.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

// Prints which texts have no recording, and which human recordings are of texts that aren't spoken anywhere.
void CompareRecordings(const std::vector<std::filesystem::path>& sources,
                       const std::map<std::string, Job>& jobs);

// Both print errors to standard error, and return whether all files could be read.

// Prints each recording's name, its text, and the text's file and line, separated by tabs.
bool ListTexts(const std::filesystem::path& sources);
// Prints generated recordings whose text is gone. If the text still exists but isn't spoken, perhaps because
// of a misspelled attribute, prints its location to standard error instead.
bool ListUnsaid(const std::filesystem::path& sources);
