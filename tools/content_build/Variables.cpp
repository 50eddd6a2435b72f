#include "tools/content_build/Variables.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include <algorithm>
#include <cctype>
#include <filesystem>
#include <fmt/format.h>
#include <vector>

void EachVariable(std::string_view declarations,
                  const std::function<void(std::string_view name, std::string_view value)>& found) {
    for (auto declaration : Split(declarations, ';')) {
        declaration = Trim(declaration);
        auto colon = declaration.find(':');
        if (declaration.starts_with("--") && colon != declaration.npos)
            found(Trim(declaration.substr(0, colon)), Trim(declaration.substr(colon + 1)));
    }
}

static void RemoveComments(std::string& css) {
    while (true) {
        const size_t begin = css.find("/*");
        if (begin == css.npos) return;
        const size_t end = std::min(css.find("*/", begin), css.size());
        css.erase(begin, end + 2 - begin);
    }
}

Variables ReadPalette(Job& job) {
    Variables colors;
    if (const auto file = FindInContent(job.source, "Styles/Palette.css"); exists(file)) {
        std::string text = job.Read(file);
        RemoveComments(text);
        // ":root { --sun: ..." becomes ":root ; --sun: ...", so that EachVariable skips the selector.
        std::ranges::replace_if(text, [](char c) { return c == '{' || c == '}'; }, ';');
        EachVariable(text, [&](auto name, auto value) { colors.emplace(name, value); });
    }
    // A product's own variables don't replace colors, since emplace keeps the first value.
    EachVariable(job.text, [&](auto name, auto value) { colors.emplace(name, value); });
    return colors;
}

std::string Fill(std::string text, const std::function<const std::string*(std::string_view name)>& find,
                 const std::function<void(size_t offset, const std::string& error)>& fail) {
    // Values can contain other variables. These are the variables whose values contain the next one.
    struct OuterVariable {
        std::string name;
        size_t lengthAfterValue; // of the text after it, which doesn't change while the value is filled in
    };
    std::vector<OuterVariable> outerVariables;
    while (const auto call = FindCall(text, "var")) {
        const size_t remainingLength = text.size() - call->begin;
        std::erase_if(outerVariables, [&](auto& outer) { return remainingLength <= outer.lengthAfterValue; });

        const size_t comma = std::min(call->inside.find(','), call->inside.size());
        const auto name = Trim(call->inside.substr(0, comma));
        if (std::ranges::count(outerVariables, name, &OuterVariable::name) > 0)
            fail(call->begin, fmt::format("the variable {} refers to itself", name));
        const std::string* variable = find(name);
        const bool hasDefault = comma < call->inside.size();
        if (!variable && !hasDefault) fail(call->begin, fmt::format("there is no variable {}", name));
        const std::string value = variable ? *variable : std::string(Trim(call->inside.substr(comma + 1)));
        if (variable) outerVariables.push_back({std::string(name), remainingLength - call->length});
        text.replace(call->begin, call->length, value);
    }
    return text;
}

// The position of the parenthesis that closes the one just before `begin`, or the end of the text.
static size_t FindClosingParenthesis(std::string_view text, size_t begin) {
    int open = 1;
    for (size_t i = begin; i < text.size(); ++i) {
        if (text[i] == '(') ++open;
        if (text[i] == ')') --open;
        if (open == 0) return i;
    }
    return text.size();
}

std::optional<Call> FindCall(std::string_view text, std::string_view name) {
    for (size_t begin = text.find(name); begin != text.npos; begin = text.find(name, begin + 1)) {
        const size_t nameEnd = begin + name.size();
        const bool isWholeName = begin == 0 || !isalpha(text[begin - 1]);
        if (!isWholeName || !text.substr(nameEnd).starts_with('(')) continue;
        const size_t inside = nameEnd + 1, closing = FindClosingParenthesis(text, inside);
        const size_t end = std::min(closing + 1, text.size());
        return Call{begin, end - begin, text.substr(inside, closing - inside)};
    }
    return {};
}
