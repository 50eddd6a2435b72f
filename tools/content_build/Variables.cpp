#include "tools/content_build/Variables.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fmt/format.h>

void EachVariable(std::string_view declarations,
                  const std::function<void(std::string_view name, std::string_view value)>& found) {
    for (auto declaration : Split(declarations, ';')) {
        declaration = Trim(declaration);
        auto colon = declaration.find(':');
        if (declaration.starts_with("--") && colon != declaration.npos)
            found(Trim(declaration.substr(0, colon)), Trim(declaration.substr(colon + 1)));
    }
}

Variables ReadPalette(Job& job) {
    Variables colors;
    if (const auto file = FindInContent(job.source, "Styles/Palette.css"); exists(file)) {
        std::string text = job.Read(file);
        for (size_t begin; (begin = text.find("/*")) != text.npos;)
            text.erase(begin, std::min(text.find("*/", begin), text.size()) + 2 - begin);
        std::ranges::replace_if(text, [](char c) { return c == '{' || c == '}'; }, ';');
        EachVariable(text, [&](auto name, auto value) { colors.emplace(name, value); });
    }
    EachVariable(job.text, [&](auto name, auto value) { colors.emplace(name, value); });
    return colors;
}

std::string Fill(std::string text, const std::function<const std::string*(std::string_view name)>& find,
                 const std::function<void(size_t offset, const std::string& error)>& fail) {
    size_t filledTo = 0;
    for (int deep = 0; auto call = FindCall(text, "var");) {
        auto comma = std::min(call->inside.find(','), call->inside.size());
        auto name = Trim(call->inside.substr(0, comma));
        auto found = find(name);
        if (!found && comma == call->inside.size())
            fail(call->begin, fmt::format("there is no variable {}", name));
        deep = call->begin < filledTo ? deep + 1 : 0;
        if (deep > 50) fail(call->begin, fmt::format("the variable {} refers to itself", name));
        auto value = found ? *found : std::string(Trim(call->inside.substr(comma + 1)));
        filledTo = call->begin + value.size();
        text.replace(call->begin, call->length, value);
    }
    return text;
}

std::optional<Call> FindCall(std::string_view text, std::string_view name) {
    for (size_t begin = 0; (begin = text.find(name, begin)) != text.npos; ++begin) {
        bool isCall =
            text.substr(begin + name.size()).starts_with('(') && (begin == 0 || !isalpha(text[begin - 1]));
        if (!isCall) continue;
        size_t inside = begin + name.size() + 1, end = inside;
        for (int open = 1; end < text.size(); ++end)
            if ((open += (text[end] == '(') - (text[end] == ')')) == 0) break;
        return Call{begin, std::min(end + 1, text.size()) - begin, text.substr(inside, end - inside)};
    }
    return {};
}
