// Recording: what is said. Each text has a recording of its own in content/Recordings, which bears its name,
// so that a changed text never speaks old words.
#pragma once

#include "tools/content_build/Sound.h"

#include <filesystem>
#include <string>
#include <string_view>

struct Job;

constexpr int SpeechRate = 24000; // samples a second

std::string RecordingName(std::string_view text);
bool IsRecorded(const std::filesystem::path& source, std::string_view text);

// As loud as all others. A text that nobody has recorded is silent for about as long as it would last.
Sound Spoken(Job& job, std::string_view text);
void Speak(Job& job);
