#include "app/media/TextboxData.h"

#include "app/media/SoundButtonData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

TextboxData TextboxData::ParseSoundButtonsAndGreyText(std::string_view input) {
    TextboxData data;
    if (input.empty()) return data;
    data.Lines.emplace_back();

    using enum TextboxSubstringType;
    auto add = [&](TextboxSubstringType type, std::string_view text, SoundFileType sound = {}) {
        data.Lines.back().push_back({std::string(text), type, sound});
    };
    auto fail = [&](const std::string& message) {
        data.ParsedCorrectly = false;
        Log::Error("{}", message);
    };
    std::string plain;
    auto endPlain = [&] {
        if (!plain.empty()) add(Normal, std::exchange(plain, {}));
    };

    size_t last = input.size() - 1; // the last character; a line break there doesn't start a new line
    while (last > 0 && IsContinuationByte(input[last])) --last;

    for (size_t i = 0; i < input.size();) {
        if (i < last && input[i] == '\n') {
            if (plain.empty() && i > 0 && input[i - 1] == '\n') add(Normal, " "); // keeps the line's height
            endPlain();
            data.Lines.emplace_back();
            ++i;
        } else if (input.substr(i).starts_with("[[")) {
            endPlain();
            size_t begin = i + 2, end = input.find("]]", begin);
            if (end != std::string_view::npos) {
                add(Grey, input.substr(begin, end - begin));
                i = end + 2;
            } else {
                i = std::max(begin, last);
                add(Grey, input.substr(begin, i - begin));
                fail(fmt::format("Error parsing instruction string: unmatched [[ -\n{}", input));
            }
        } else if (input[i] == '[') {
            endPlain();
            size_t end = std::min(input.find(']', i), input.size());
            std::string name(input.substr(i + 1, end - i - 1));
            i = end + 1;
            if (end == input.size()) {
                add(Normal, name);
                fail(fmt::format("Error parsing instruction string: unmatched [ -\n{}", input));
                continue;
            }
            std::erase(name, '_');
            auto sound = FindEnum<SoundFileType>(name);
            if (sound && SoundButtonData::HasGrapheme(*sound)) {
                add(Button, name, *sound);
            } else {
                add(Normal, name);
                fail(fmt::format("Failed to parse SoundFileType from string: {}", name));
            }
        } else {
            plain += input[i++];
        }
    }
    endPlain();
    return data;
}

TextboxData TextboxData::ParseSingleBlockOfText(const std::string& input) {
    TextboxData data;
    if (!input.empty()) data.Lines = {{{.Text = input}}};
    return data;
}

std::vector<SoundFileType> TextboxData::GetSoundButtons() const {
    std::vector<SoundFileType> sounds;
    for (auto& line : Lines)
        for (auto& run : line)
            if (run.SoundFileType != SoundFileType::None) sounds.push_back(run.SoundFileType);
    return sounds;
}
