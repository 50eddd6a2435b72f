#pragma once
#include "tools/content_build/Job.h"

// Makes "what comes next" from the plan of all lessons. On the way it reads every word of the lessons and
// their books as a child would, and names what has not been taught yet.
void MakeWhatsNext(Job& job);

// Calls for each text that is spoken in a lesson, with the name of its clip.
void EachVoice(const std::filesystem::path& file, std::string_view content,
               const std::function<void(std::string_view name, std::string_view text)>& voice);

// Calls for the title of a book.
void EachTitle(const std::filesystem::path& file, std::string_view content,
               const std::function<void(std::string_view name, std::string_view text)>& voice);
