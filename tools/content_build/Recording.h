// Recording: speech. Each text has its own recording in content/Recordings, named after the text, so that a
// changed text never plays outdated speech.
#pragma once

#include "tools/content_build/Sound.h"

#include <filesystem>
#include <string>
#include <string_view>

struct Job;

constexpr int SpeechRate = 24000; // samples per second

std::string RecordingName(std::string_view text);
bool IsRecorded(const std::filesystem::path& source, std::string_view text);

// The recording of a text, as loud as all others. If there is none, silence of about the right length.
Sound Spoken(Job& job, std::string_view text);
void Speak(Job& job); // saves the recording of the job's text
