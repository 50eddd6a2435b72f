#include "app/curriculum/PageFields.h"

#include "app/media/SoundButtonData.h"
#include "app/media/VoiceClip.h"

#include <fmt/core.h>

std::vector<std::string> ReadWords(Archive& archive, const char* name) {
    std::vector<std::string> words;
    archive(name, words);
    if (words.empty()) archive.Report(fmt::format("there are no {}", name));
    return words;
}

std::string ReadText(Archive& archive, const char* name) {
    std::string text;
    archive(name, text);
    return Replace(text, " / ", "\n");
}

std::string ReadVoice(Archive& archive) {
    auto sound = SoundFileType::None;
    archive("sound", sound);
    if (sound != SoundFileType::None) return SoundButtonData::GetPath(sound);
    std::string text;
    archive("voice", text);
    if (text.empty()) return "";
    return "Lessons/Data/" + VoiceClipName(text);
}

std::string WithoutMarkup(std::string_view word) {
    std::string plain;
    for (auto& grapheme : GraphemeData::ParseGraphemesFromString(word)) plain += grapheme.letter;
    return plain;
}

SoundSliderData SliderOf(const std::string& word) {
    SoundSliderData slider = SoundSliderData::Of(SoundButtonData::ParseWithMarkers(word));
    if (word.starts_with('[')) slider.type = SoundSliderType::SightWord;
    return slider;
}
