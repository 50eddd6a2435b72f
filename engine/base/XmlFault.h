// XmlFault: where an XML text is broken, as its author would look for it. A parser only knows where it got
// lost, which is mostly at the end of the file.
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
