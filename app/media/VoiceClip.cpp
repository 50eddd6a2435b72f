#include "app/media/VoiceClip.h"

#include "engine/base/Text.h"

std::string VoiceClipName(std::string_view text) {
    std::string words = LowerAscii(text);
    for (char& c : words) {
        const bool isLetter = c >= 'a' && c <= 'z', isDigit = c >= '0' && c <= '9';
        if (!isLetter && !isDigit) c = ' ';
    }
    std::string name;
    for (std::string_view word : Words(words)) {
        if (!name.empty()) name += '-';
        name += word;
    }
    return name.substr(0, 200); // file systems limit the length of names
}
