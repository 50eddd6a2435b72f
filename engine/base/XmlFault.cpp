#include "engine/base/XmlFault.h"

#include "engine/base/Text.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <algorithm>
#include <optional>
#include <vector>

namespace {

struct Tag {
    size_t offset;
    std::string_view name;
};

// The end of the markup starting at a "<", or of the text if unclosed.
size_t EndOf(std::string_view text, size_t begin) {
    static constexpr std::pair<std::string_view, std::string_view> noTags[] = {
        {"<!--", "-->"}, {"<![CDATA[", "]]>"}, {"<?", "?>"}};
    for (auto& [opening, closing] : noTags)
        if (text.substr(begin).starts_with(opening))
            return std::min(text.find(closing, begin), text.size() - closing.size()) + closing.size();
    char quote = 0;
    for (size_t at = begin; at < text.size(); ++at) {
        const char c = text[at];
        if (c == '>' && !quote) return at + 1;
        if (c == quote)
            quote = 0;
        else if (!quote && (c == '"' || c == '\''))
            quote = c;
    }
    return text.size();
}

std::optional<XmlFault> FindUnclosedTag(std::string_view text) {
    std::vector<Tag> open;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at)) {
        const Tag tag{at, text.substr(at, EndOf(text, at) - at)};
        at += tag.name.size();
        if (tag.name.starts_with("<!") || tag.name.starts_with("<?") || tag.name.ends_with("/>")) continue;
        const size_t begin = tag.name.starts_with("</") ? 2 : 1;
        const std::string_view name =
            tag.name.substr(begin, tag.name.find_first_of(" \t\r\n>", begin) - begin);
        if (begin == 1) {
            open.push_back({tag.offset, name});
        } else if (!open.empty() && open.back().name == name) {
            open.pop_back();
        } else if (std::ranges::find(open, name, &Tag::name) == open.end()) {
            return XmlFault{tag.offset, fmt::format("</{}> closes nothing that is open", name)};
        } else {
            break;
        }
    }
    if (open.empty()) return std::nullopt;
    return XmlFault{open.back().offset, fmt::format("<{}> isn't closed", open.back().name)};
}

} // namespace

XmlFault XmlFault::Find(std::string_view text, const pugi::xml_parse_result& result) {
    if (result.status == pugi::status_end_element_mismatch)
        if (auto unclosed = FindUnclosedTag(text)) return *unclosed;
    return {size_t(result.offset), result.description()};
}
