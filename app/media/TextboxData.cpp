#include "app/media/TextboxData.h"

#include "app/media/SoundButtonData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

#include <algorithm>

namespace {

class TextboxParser {
public:
    explicit TextboxParser(std::string_view markup) : input(markup), lastCharacter(markup.size() - 1) {
        while (lastCharacter > 0 && IsContinuationByte(input[lastCharacter])) --lastCharacter;
    }

    TextboxData Parse() {
        data.Lines.emplace_back();
        while (position < input.size()) {
            if (IsAtLineBreak()) {
                StartLine();
            } else if (input.substr(position).starts_with("[[")) {
                ReadGreyText();
            } else if (input[position] == '[') {
                ReadSoundButton();
            } else {
                plainText += input[position];
                ++position;
            }
        }
        EndPlainText();
        return std::move(data);
    }

private:
    // A line break at the very end doesn't start a new line.
    bool IsAtLineBreak() const { return input[position] == '\n' && position < lastCharacter; }

    void StartLine() {
        const bool isLineEmpty = plainText.empty() && position > 0 && input[position - 1] == '\n';
        if (isLineEmpty) Add(TextboxSubstringType::Normal, " "); // keeps the line's height
        EndPlainText();
        data.Lines.emplace_back();
        ++position;
    }

    void ReadGreyText() {
        EndPlainText();
        const size_t begin = position + 2;
        const size_t end = input.find("]]", begin);
        if (end != std::string_view::npos) {
            Add(TextboxSubstringType::Grey, input.substr(begin, end - begin));
            position = end + 2;
        } else {
            // Without "]]", everything is gray except for the last character.
            position = std::max(begin, lastCharacter);
            Add(TextboxSubstringType::Grey, input.substr(begin, position - begin));
            Fail(fmt::format("Error parsing instruction string: unmatched [[ -\n{}", input));
        }
    }

    void ReadSoundButton() {
        EndPlainText();
        const size_t begin = position + 1;
        const size_t end = std::min(input.find(']', begin), input.size());
        const bool isClosed = end < input.size();
        std::string name(input.substr(begin, end - begin));
        position = end + 1;
        if (!isClosed) {
            Add(TextboxSubstringType::Normal, name);
            Fail(fmt::format("Error parsing instruction string: unmatched [ -\n{}", input));
            return;
        }
        std::erase(name, '_'); // "aaa_long" is the sound AaaLong
        const auto sound = FindEnum<SoundFileType>(name);
        if (sound && SoundButtonData::HasGrapheme(*sound)) {
            Add(TextboxSubstringType::Button, name, *sound);
        } else {
            Add(TextboxSubstringType::Normal, name);
            Fail(fmt::format("Failed to parse SoundFileType from string: {}", name));
        }
    }

    void EndPlainText() {
        if (plainText.empty()) return;
        Add(TextboxSubstringType::Normal, plainText);
        plainText.clear();
    }

    void Add(TextboxSubstringType type, std::string_view text, SoundFileType sound = SoundFileType::None) {
        data.Lines.back().push_back({std::string(text), type, sound});
    }

    void Fail(const std::string& message) {
        data.ParsedCorrectly = false;
        Log::Error("{}", message);
    }

    const std::string_view input;
    size_t lastCharacter; // where the input's last character begins
    size_t position = 0;
    std::string plainText; // has been read, but isn't in the data yet
    TextboxData data;
};

} // namespace

TextboxData TextboxData::ParseSoundButtonsAndGreyText(std::string_view input) {
    return input.empty() ? TextboxData() : TextboxParser(input).Parse();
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
