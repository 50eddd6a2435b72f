#include "tools/content_build/Script.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Recording.h"
#include <algorithm>
#include <fmt/format.h>
#include <pugixml.hpp>

Script::Script(Job& film) {
    const std::string text = film.Read(film.source);
    pugi::xml_document document;
    document.load_buffer(text.data(), text.size());
    for (auto say : document.document_element().children("say")) {
        try {
            const Sound said = Spoken(film, Trim(say.text().get()));
            const double begin =
                say.attribute("at").as_double(Seconds() + say.attribute("after").as_double(0.4));
            if (begin < Seconds())
                throw std::invalid_argument(fmt::format("the line before it lasts until {:.2f}", Seconds()));
            const std::string id =
                say.attribute("id").as_string(fmt::format("line {}", lines.size()).c_str());
            if (!lines.try_emplace(id, begin, begin + said.Seconds(), say.attribute("by").value()).second)
                throw std::invalid_argument("another line is called \"" + id + '"');
            speech.samples.resize(size_t(begin * speech.rate));
            speech.samples.insert(speech.samples.end(), said.samples.begin(), said.samples.end());
        } catch (const std::invalid_argument& error) {
            throw Broken(film.source, text, size_t(say.offset_debug()), error.what());
        }
    }
}

void EachSaid(std::string_view film, const std::function<void(std::string_view)>& call) {
    pugi::xml_document document;
    document.load_buffer(film.data(), film.size());
    for (auto say : document.document_element().children("say")) call(Trim(say.text().get()));
}

double Script::Time(std::string_view text) const {
    double seconds = 0;
    if (ParseNumber(text, seconds)) return seconds;
    const size_t sign = std::min(text.find_first_of("+-"), text.size());
    std::string_view name = text.substr(0, sign);
    const bool isEnd = name.ends_with(".end");
    if (isEnd) name.remove_suffix(4);
    auto line = lines.find(name);
    double more = 0;
    if (line == lines.end() ||
        (sign < text.size() && !ParseNumber(text.substr(sign + (text[sign] == '+')), more)))
        throw std::invalid_argument(fmt::format("\"{}\" is no time", text));
    return (isEnd ? line->second.end : line->second.begin) + more;
}

std::string Script::SpeakerAt(double seconds) const {
    auto line = std::ranges::find_if(
        lines, [&](auto& entry) { return entry.second.begin <= seconds && seconds < entry.second.end; });
    return line == lines.end() ? "" : line->second.speaker;
}
