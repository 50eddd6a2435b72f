// Curriculum: reads the plan, the lessons and the books as a child would, and finds anything that hasn't been
// taught yet.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <functional>
#include <set>
#include <string>

// Reads every word of all lessons and books as a child would. Throws if anything is wrong, such as a word
// that hasn't been taught yet. Returns problems that aren't errors: pictures and films that haven't been
// drawn, and sounds and words that come up so rarely that children would forget them.
std::set<std::string> CheckLessons(Job& plan);

// Generates the "what comes next" file from the plan of all lessons.
void MakeWhatsNext(Job& plan);

// Calls `voice` for each text spoken in a lesson, with its clip name.
void EachVoice(const std::filesystem::path& file, std::string_view content,
               const std::function<void(std::string_view name, std::string_view text)>& voice);

// Call this when two sources make the same product. If they're books, that's because they have the same id,
// and this throws an error that says so.
void ReportDuplicateBookId(const std::filesystem::path& book, const std::filesystem::path& other);

// Calls `voice` for a book's title.
void EachTitle(const std::filesystem::path& file, std::string_view content,
               const std::function<void(std::string_view name, std::string_view text)>& voice);
