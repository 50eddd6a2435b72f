// The name of the clip for a text spoken in a lesson. The content build derives it from the text itself, so
// that each text is recorded only once.
#pragma once

#include <string>
#include <string_view>

std::string VoiceClipName(std::string_view text);
