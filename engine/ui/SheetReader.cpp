#include "engine/ui/SheetReader.h"

#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/ui/Element.h"
#include "engine/ui/Properties.h"

#include <fmt/core.h>

#include <cctype>

namespace fs = std::filesystem;

// A sheet without its comments, and the current reading position.
struct SheetReader::Source {
    Source(std::string_view sheet, const std::string& f) : text(sheet), file(f) {
        for (size_t i = 0; (i = text.find("/*", i)) != std::string::npos;) {
            size_t end = std::min(text.find("*/", i + 2), text.size() - 2) + 2;
            for (; i < end; ++i)
                if (text[i] != '\n') text[i] = ' ';
        }
    }
    int Line() {
        for (; counted < at; ++counted) line += text[counted] == '\n';
        return line;
    }
    bool SkipBlanks() { // returns false at the end
        at = std::min(text.find_first_not_of(" \t\r\n", at), text.size());
        return at < text.size();
    }
    // Reads up to one of these characters outside quotes and parentheses, or to the end.
    std::string_view UpTo(std::string_view ends) {
        size_t begin = at;
        char quote = 0;
        int depth = 0;
        for (; at < text.size(); ++at) {
            char c = text[at];
            if (quote)
                quote = c == quote || c == '\n' ? 0 : quote;
            else if (c == '"' || c == '\'')
                quote = c;
            else if (c == '(')
                ++depth;
            else if (c == ')')
                --depth;
            else if ((depth <= 0 || c == '}') && ends.find(c) != std::string_view::npos)
                break;
        }
        return Trim(std::string_view(text).substr(begin, at - begin));
    }
    bool Skip(char c) {
        if (at >= text.size() || text[at] != c) return false;
        ++at;
        return true;
    }
    void Report(int where, const std::string& message) const { ReportContentError(file, where, message); }

    std::string text;
    const std::string& file;
    size_t at = 0, counted = 0;
    int line = 1;
};

// Turns "../UI/icon.png" in Styles/Page.css into "UI/icon".
static std::string ResourcePath(std::string_view address, const std::string& file) {
    if (address.size() > 1 && (address[0] == '"' || address[0] == '\''))
        address = address.substr(1, address.size() - 2);
    return (fs::path(file).parent_path() / address).lexically_normal().replace_extension().generic_string();
}

static std::string WithResourcePaths(std::string value, const std::string& file) {
    for (size_t at = 0; (at = value.find("url(", at)) != std::string::npos;) {
        size_t begin = at + 4, end = std::min(value.find(')', begin), value.size());
        std::string path = ResourcePath(Trim(std::string_view(value).substr(begin, end - begin)), file);
        value.replace(begin, end - begin, path);
        at = begin + path.size();
    }
    return value;
}

// --- Selectors ---

static bool IsNameLetter(char c) {
    const auto byte = static_cast<unsigned char>(c);
    return std::isalnum(byte) || c == '-' || c == '_' || byte >= 0x80;
}

// Reads a part such as "Button.round:active". Empty if invalid.
static std::optional<SelectorPart> ReadPart(std::string_view text, uint32_t& specificity) {
    SelectorPart part;
    while (!text.empty()) {
        char sort = text[0];
        bool isKind = IsNameLetter(sort);
        size_t end = isKind ? 0 : 1;
        while (end < text.size() && IsNameLetter(text[end])) ++end;
        std::string_view word = text.substr(isKind ? 0 : 1, isKind ? end : end - 1);
        text.remove_prefix(end);
        if (word.empty() && sort != '*') return std::nullopt;
        if (isKind) {
            part.kind = Intern(word), specificity += 1;
        } else if (sort == '.') {
            part.classes.push_back(Intern(word)), specificity += 1 << 10;
        } else if (sort == '#') {
            part.name = Intern(word), specificity += 1 << 20;
        } else if (sort == ':') {
            specificity += 1 << 10;
            if (word == "root") {
                part.isRoot = true;
                continue;
            }
            size_t bit = 0;
            while (StateSymbol(bit) && StateSymbol(bit)->substr(1) != word) ++bit;
            if (!StateSymbol(bit)) return std::nullopt;
            part.states |= uint8_t(1 << bit);
        } else if (sort != '*') {
            return std::nullopt;
        }
    }
    return part;
}

static std::optional<StyleRule> ReadSelector(std::string_view text) {
    StyleRule rule;
    bool isParent = false, expectsPart = true;
    const std::string spaced = Replace(text, ">", " > ");
    for (auto word : Words(spaced)) {
        if (word == ">") {
            if (expectsPart) return std::nullopt;
            isParent = expectsPart = true;
            continue;
        }
        auto part = ReadPart(word, rule.specificity);
        if (!part) return std::nullopt;
        if (!rule.parts.empty()) rule.parts.front().isParent = isParent;
        rule.parts.insert(rule.parts.begin(), std::move(*part));
        isParent = expectsPart = false;
    }
    if (expectsPart) return std::nullopt;
    return rule;
}

// --- Sheets ---

void SheetReader::Read(std::string_view text, const std::string& file) {
    Source source(text, file);
    while (source.SkipBlanks()) {
        if (source.text[source.at] == '@')
            ReadAt(source);
        else
            ReadBlock(source);
    }
}

void SheetReader::ReadAt(Source& source) {
    int line = source.Line();
    std::string_view statement = source.UpTo(";{");
    int depth = 0;
    do {
        if (source.Skip('{')) ++depth;
        if (source.Skip('}')) --depth;
        if (depth > 0) source.UpTo("{}");
    } while (depth > 0 && source.SkipBlanks());
    source.Skip(';');
    if (statement.starts_with("@import "))
        Import(source, Trim(statement.substr(8)));
    else
        source.Report(line, fmt::format("'{}' is not known", statement));
}

void SheetReader::Import(Source& source, std::string_view address) {
    if (address.starts_with("url(") && address.ends_with(')'))
        address = address.substr(4, address.size() - 5);
    std::string path = ResourcePath(address, source.file);
    auto file = Resources::Find(path, AssetKind<StyleSheet>::Endings);
    if (!file) return source.Report(source.Line(), "there is no sheet '" + path + "'");
    if (!files.insert(path).second) return source.Report(source.Line(), "'" + path + "' imports itself");
    Read(file->Text(), file->path);
    files.erase(path);
}

void SheetReader::ReadBlock(Source& source) {
    int line = source.Line();
    std::string_view selectors = source.UpTo("{}");
    if (!source.Skip('{')) {
        if (source.Skip('}') && selectors.empty()) return source.Report(line, "this '}' closes nothing");
        return source.Report(
            line, fmt::format("expected '{{' after '{}'", selectors.substr(0, selectors.find('\n'))));
    }
    Block block{.declarations = ReadDeclarations(source)};
    for (auto selector : Split(selectors, ',')) {
        if (auto rule = ReadSelector(selector))
            block.rules.push_back(std::move(*rule));
        else
            source.Report(line, fmt::format("'{}' isn't a selector", Trim(selector)));
    }
    bool isRoot = selectors == ":root";
    std::erase_if(block.declarations, [&](Declaration& declaration) {
        if (!declaration.name.starts_with("--")) return false;
        if (isRoot)
            variables[declaration.name] = declaration.value;
        else
            source.Report(declaration.line, "variables belong in a :root rule");
        return true;
    });
    if (!block.declarations.empty()) blocks.push_back(std::move(block));
}

std::vector<SheetReader::Declaration> SheetReader::ReadDeclarations(Source& source) {
    std::vector<Declaration> declarations;
    while (source.SkipBlanks()) {
        if (source.Skip('}')) return declarations;
        int line = source.Line();
        std::string_view text = source.UpTo(";}");
        source.Skip(';');
        size_t colon = text.find(':');
        if (colon == std::string_view::npos || text.find('{') != std::string_view::npos) {
            if (!text.empty())
                source.Report(line, fmt::format("expected 'property: value', found '{}'", text));
            continue;
        }
        std::string value(Trim(text.substr(colon + 1)));
        declarations.push_back({std::string(Trim(text.substr(0, colon))),
                                WithResourcePaths(std::move(value), source.file), source.file, line});
    }
    source.Report(source.Line(), "expected '}'");
    return declarations;
}

// The value with its variables filled in. Empty if one is missing.
std::optional<std::string> SheetReader::Resolve(std::string_view value, int depth) const {
    size_t begin = value.find("var(");
    if (begin == std::string_view::npos) return std::string(value);
    size_t end = begin + 4;
    for (int open = 1; end < value.size(); ++end)
        if (value[end] == '(')
            ++open;
        else if (value[end] == ')' && --open == 0)
            break;
    if (end == value.size() || depth > 20) return std::nullopt;
    std::string_view inside = value.substr(begin + 4, end - begin - 4);
    size_t comma = inside.find(',');
    auto variable = variables.find(Trim(inside.substr(0, comma)));
    std::optional<std::string> filled;
    if (variable != variables.end())
        filled = Resolve(variable->second, depth + 1);
    else if (comma != std::string_view::npos)
        filled = Resolve(Trim(inside.substr(comma + 1)), depth + 1);
    if (!filled) return std::nullopt; // stop here, or variables that refer to each other would take forever
    auto rest = Resolve(value.substr(end + 1), depth);
    if (!rest) return std::nullopt;
    return std::string(value.substr(0, begin)) + *filled + *rest;
}

std::vector<StyleRule> SheetReader::Rules() {
    std::vector<StyleRule> rules;
    for (Block& block : blocks) {
        auto style = std::make_shared<PartialStyle>();
        for (const Declaration& declaration : block.declarations) {
            auto report = [&](const std::string& message) {
                ReportContentError(declaration.file, declaration.line, message);
            };
            if (PropertiesNamed(declaration.name).none())
                report("there is no property '" + declaration.name + "'");
            else if (auto value = Resolve(declaration.value); !value)
                report("'" + declaration.value + "' uses a variable that doesn't exist");
            else if (!ReadDeclaration(declaration.name, *value, *style))
                report("'" + declaration.name + "' can't be '" + *value + "'");
        }
        for (StyleRule& rule : block.rules) {
            rule.style = style;
            rule.rank = uint32_t(rules.size());
            rules.push_back(std::move(rule));
        }
    }
    blocks.clear();
    return rules;
}
