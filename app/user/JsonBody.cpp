#include "app/user/JsonBody.h"

#include <algorithm>

std::string Masked(std::string text) {
    for (const std::string name : {"\"pin", "\"loginHash"})
        for (size_t at = 0; (at = text.find(name, at)) != std::string::npos;) {
            at += name.size();
            size_t value = text.find_first_not_of("\\\" \t\r\n", at);
            if (value == std::string::npos || text[value] != ':') continue;
            value = std::min(text.find_first_not_of("\\\" \t\r\n", value + 1), text.size());
            const size_t end = std::min(text.find_first_of("\\\",}", value), text.size());
            text.replace(value, end - value, "***");
        }
    return text;
}
