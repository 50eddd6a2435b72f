#include "app/media/VoiceClip.h"

#include "engine/base/Text.h"

std::string VoiceClipName(std::string_view text) {
    std::string words = LowerAscii(text);
    for (char& c : words)
        if ((c < 'a' || c > 'z') && (c < '0' || c > '9')) c = ' ';
    std::string name;
    for (auto word : Words(words)) name += (name.empty() ? "" : "-") + std::string(word);
    return name.substr(0, 200); // file systems limit the length of names
}
