// PageFields: reads the contents of pages from lesson files.
#pragma once

#include "app/media/SoundSliderData.h"
#include "engine/base/Fields.h"

// Requires at least one word, or the child would have nothing to do.
std::vector<std::string> ReadWords(Archive& archive, const char* name);
// In texts for grown-ups, " / " stands for a line break.
std::string ReadText(Archive& archive, const char* name);
// The clip to play: a letter's sound from the field "sound", or spoken words from "voice".
std::string ReadVoice(Archive& archive);

// "(sh)ip" as "ship". Lessons use markup even in plain texts for the child, so that the content build can
// check whether the child knows the letters.
std::string WithoutMarkup(std::string_view word);
SoundSliderData SliderOf(const std::string& word);
