#include "engine/base/XmlFault.h"

#include "engine/base/Text.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <algorithm>
#include <optional>
#include <vector>

namespace {

// The length of the tag at the start of the text, or of the whole text if it isn't closed. A ">" in quotes
// doesn't close it.
size_t TagLength(std::string_view text) {
    char openQuote = 0; // ' or ", or 0 outside quotes
    for (size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (openQuote) {
            if (c == openQuote) openQuote = 0;
            continue;
        }
        if (c == '>') return i + 1;
        if (c == '"' || c == '\'') openQuote = c;
    }
    return text.size();
}

// The markup starting at a "<": a tag, a comment or the like; the rest of the text if it isn't closed.
std::string_view MarkupAt(std::string_view text, size_t offset) {
    static constexpr std::pair<std::string_view, std::string_view> notTags[] = {
        {"<!--", "-->"}, {"<![CDATA[", "]]>"}, {"<?", "?>"}};
    const std::string_view rest = text.substr(offset);
    for (auto& [opening, closing] : notTags) {
        if (!rest.starts_with(opening)) continue;
        const size_t end = rest.find(closing);
        return end == rest.npos ? rest : rest.substr(0, end + closing.size());
    }
    return rest.substr(0, TagLength(rest));
}

struct Tag {
    size_t offset;
    std::string_view name;
    bool isClosing;
};

// All opening and closing tags, without those that close themselves.
std::vector<Tag> TagsIn(std::string_view text) {
    std::vector<Tag> tags;
    size_t offset = text.find('<');
    while (offset != text.npos) {
        const std::string_view markup = MarkupAt(text, offset);
        const bool isTag = !markup.starts_with("<!") && !markup.starts_with("<?");
        if (isTag && !markup.ends_with("/>")) {
            const bool isClosing = markup.starts_with("</");
            const size_t nameBegin = isClosing ? 2 : 1; // after "</" or "<"
            const size_t nameEnd = markup.find_first_of(" \t\r\n>", nameBegin);
            tags.push_back({offset, markup.substr(nameBegin, nameEnd - nameBegin), isClosing});
        }
        offset = text.find('<', offset + markup.size());
    }
    return tags;
}

std::optional<XmlFault> FindUnmatchedTag(std::string_view text) {
    std::vector<Tag> open;
    for (const Tag& tag : TagsIn(text)) {
        if (!tag.isClosing) {
            open.push_back(tag);
            continue;
        }
        const bool closesInnermost = !open.empty() && open.back().name == tag.name;
        if (closesInnermost) {
            open.pop_back();
            continue;
        }
        const bool closesAnother = std::ranges::find(open, tag.name, &Tag::name) != open.end();
        if (closesAnother) break; // so the innermost open tag isn't closed
        return XmlFault{tag.offset, fmt::format("</{}> closes nothing that is open", tag.name)};
    }
    if (open.empty()) return std::nullopt;
    return XmlFault{open.back().offset, fmt::format("<{}> isn't closed", open.back().name)};
}

} // namespace

XmlFault XmlFault::Find(std::string_view text, const pugi::xml_parse_result& result) {
    if (result.status == pugi::status_end_element_mismatch)
        if (auto fault = FindUnmatchedTag(text)) return *fault;
    return {size_t(result.offset), result.description()};
}
