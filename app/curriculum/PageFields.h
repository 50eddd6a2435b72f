// PageFields: how the files of lessons put what pages hold into words.
#pragma once

#include "app/media/SoundSliderData.h"
#include "engine/base/Fields.h"

// At least one: without them the child would have nothing to do.
std::vector<std::string> ReadWords(Archive& archive, const char* name);
// Texts for grown-ups write a new line as " / ".
std::string ReadText(Archive& archive, const char* name);
// The clip of what is said: a letter's sound in the field "sound", or words in "voice".
std::string ReadVoice(Archive& archive);

// Plain texts for the child are marked up in lessons all the same, so that the content build can
// tell whether the child knows its letters.
std::string WithoutMarks(std::string_view word);
SoundSliderData SliderOf(const std::string& word);
