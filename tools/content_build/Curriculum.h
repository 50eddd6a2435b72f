// Curriculum: reads the plan, the lessons and the books as a child would, and finds what has not been taught
// yet.
#pragma once

#include "tools/content_build/Job.h"
#include <filesystem>
#include <functional>
#include <set>
#include <string>

// Reads every word of all lessons and books as a child would. Throws what is wrong, such as words that
// haven't been taught yet. Returns what is still to be done but breaks nothing: pictures and films that
// nobody has drawn, sounds and words that children forget because they meet them too seldom.
std::set<std::string> CheckLessons(Job& plan);

// Makes "what comes next" from the plan of all lessons.
void MakeWhatsNext(Job& plan);

// Calls for each text that is spoken in a lesson, with the name of its clip.
void EachVoice(const std::filesystem::path& file, std::string_view content,
               const std::function<void(std::string_view name, std::string_view text)>& voice);

// Throws if both files are books, which have the same id.
void CheckBookIds(const std::filesystem::path& book, const std::filesystem::path& other);

// Calls for the title of a book.
void EachTitle(const std::filesystem::path& file, std::string_view content,
               const std::function<void(std::string_view name, std::string_view text)>& voice);
