// SpokenTexts: all that the app says, and which recordings hold it.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

// Tells which texts nobody has recorded, and which of a person's recordings hold a text that nobody says.
void CompareRecordings(const std::vector<std::filesystem::path>& sources,
                       const std::map<std::string, Job>& jobs);

// These two return whether all files could be read; what is wrong with others is told on the error stream.

// Prints the name of each recording, the text that is to be recorded, and its file and line, parted by tabs.
bool ListTexts(const std::filesystem::path& sources);
// Prints the machine's recordings of texts that are gone. Where a text still stands and only its attribute is
// misspelt, the recording is kept, and the place told.
bool ListUnsaid(const std::filesystem::path& sources);
