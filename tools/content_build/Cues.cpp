#include "tools/content_build/Cues.h"
#include "engine/base/Text.h"
#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>
#include <utility>

void Cues::Add(const std::string& line, double begin, double end, std::string speaker) {
    if (!lines.try_emplace(line, begin, end, std::move(speaker)).second)
        throw std::invalid_argument("another line is called \"" + line + '"');
}

double Cues::Time(std::string_view text) const {
    double seconds = 0;
    if (ParseNumber(text, seconds)) return seconds;

    const size_t sign = std::min(text.find_first_of("+-"), text.size());
    std::string_view name = text.substr(0, sign), offset = text.substr(sign);
    const bool isEnd = name.ends_with(".end");
    if (isEnd) name.remove_suffix(4);
    const auto line = lines.find(name);
    double offsetSeconds = 0;
    const bool isOffsetValid = offset.empty() || ParseNumber(offset, offsetSeconds);
    if (line == lines.end() || !isOffsetValid)
        throw std::invalid_argument(fmt::format("\"{}\" isn't a time", text));
    return (isEnd ? line->second.end : line->second.begin) + offsetSeconds;
}

std::string Cues::SpeakerAt(double seconds) const {
    auto line = std::ranges::find_if(
        lines, [&](auto& entry) { return entry.second.begin <= seconds && seconds < entry.second.end; });
    return line == lines.end() ? "" : line->second.speaker;
}
