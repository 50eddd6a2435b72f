// The clip of a text that is spoken in a lesson: the content build names it by the text itself, so that the
// same text is spoken once.
#pragma once

#include <string>
#include <string_view>

std::string VoiceClipName(std::string_view text);
