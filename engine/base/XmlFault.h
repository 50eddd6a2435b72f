// XmlFault: finds the actual mistake in broken XML. A parser only knows where it gave up, which is usually at
// the end of the file.
#pragma once

#include <string>
#include <string_view>

namespace pugi {
struct xml_parse_result;
}

struct XmlFault {
    size_t offset;
    std::string message;

    static XmlFault Find(std::string_view text, const pugi::xml_parse_result& result);
};
