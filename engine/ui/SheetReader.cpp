#include "engine/ui/SheetReader.h"

#include "engine/base/Text.h"
#include "engine/base/Xml.h"
#include "engine/ui/Element.h"
#include "engine/ui/Properties.h"

#include <fmt/core.h>

#include <algorithm>
#include <cctype>

namespace fs = std::filesystem;

// A sheet without its comments, and the current reading position.
struct SheetReader::Source {
    Source(std::string_view sheet, const std::string& f) : text(sheet), file(f) { BlankOutComments(); }

    // The line of the reading position. Only counts the line breaks since the last call.
    int Line() {
        const auto uncounted = std::string_view(text).substr(countedUpTo, position - countedUpTo);
        line += int(std::ranges::count(uncounted, '\n'));
        countedUpTo = position;
        return line;
    }
    bool IsAtEnd() const { return position >= text.size(); }
    bool SkipBlanks() { // returns false at the end
        position = std::min(text.find_first_not_of(" \t\r\n", position), text.size());
        return !IsAtEnd();
    }
    // Reads up to one of these characters outside quotes and parentheses, or to the end.
    std::string_view ReadUpTo(std::string_view ends) {
        const size_t begin = position;
        char quote = 0;
        int depth = 0;
        for (; position < text.size(); ++position) {
            const char c = text[position];
            if (quote != 0) {
                if (c == quote || c == '\n') quote = 0; // a quote that's never closed ends with its line
            } else if (c == '"' || c == '\'') {
                quote = c;
            } else if (c == '(') {
                ++depth;
            } else if (c == ')') {
                --depth;
            } else if (ends.find(c) != std::string_view::npos) {
                // A block ends even if a parenthesis in it was never closed.
                if (depth <= 0 || c == '}') break;
            }
        }
        return Trim(std::string_view(text).substr(begin, position - begin));
    }
    bool Skip(char c) {
        if (IsAtEnd() || text[position] != c) return false;
        ++position;
        return true;
    }
    // Skips a block in braces, and any blocks inside it.
    void SkipBlock() {
        if (!Skip('{')) return;
        int depth = 1;
        while (depth > 0 && !IsAtEnd()) {
            ReadUpTo("{}"); // past any braces in quotes
            if (Skip('{')) ++depth;
            if (Skip('}')) --depth;
        }
    }
    void Report(int where, const std::string& message) const { ReportContentError(file, where, message); }

    std::string text;
    const std::string& file;
    size_t position = 0;

private:
    void BlankOutComments() { // but not their line breaks, which Line() counts
        size_t begin = text.find("/*");
        while (begin != std::string::npos) {
            const size_t close = text.find("*/", begin + 2);
            const size_t end = close == std::string::npos ? text.size() : close + 2;
            for (size_t i = begin; i < end; ++i)
                if (text[i] != '\n') text[i] = ' ';
            begin = text.find("/*", end);
        }
    }

    size_t countedUpTo = 0; // `line` is the line at this position
    int line = 1;
};

// Turns "../UI/icon.png" in Styles/Page.css into "UI/icon".
static std::string ResourcePath(std::string_view address, const std::string& file) {
    if (address.size() > 1 && (address[0] == '"' || address[0] == '\''))
        address = address.substr(1, address.size() - 2);
    return (fs::path(file).parent_path() / address).lexically_normal().replace_extension().generic_string();
}

// Turns all addresses in the value into resource paths.
static std::string WithResourcePaths(std::string value, const std::string& file) {
    size_t url = value.find("url(");
    while (url != std::string::npos) {
        const size_t begin = url + 4, end = std::min(value.find(')', begin), value.size());
        const std::string path = ResourcePath(Trim(std::string_view(value).substr(begin, end - begin)), file);
        value.replace(begin, end - begin, path);
        url = value.find("url(", begin + path.size());
    }
    return value;
}

// --- Selectors ---

static bool IsNameLetter(char c) {
    const auto byte = static_cast<unsigned char>(c);
    return std::isalnum(byte) || c == '-' || c == '_' || byte >= 0x80;
}

// Removes the name at the start of the text and returns it.
static std::string_view TakeName(std::string_view& text) {
    size_t length = 0;
    while (length < text.size() && IsNameLetter(text[length])) ++length;
    const std::string_view name = text.substr(0, length);
    text.remove_prefix(length);
    return name;
}

// The bit of a state such as "hover". Empty if there's no such state.
static std::optional<uint8_t> StateNamed(std::string_view name) {
    for (size_t bit = 0; StateSymbol(bit); ++bit)
        if (StateSymbol(bit)->substr(1) == name) return uint8_t(1 << bit);
    return std::nullopt;
}

// As in CSS, a name counts more than any number of classes, and a class more than any number of types.
static constexpr uint32_t TypeWeight = 1, ClassWeight = 1 << 10, NameWeight = 1 << 20;

// Reads a part such as "Button.round:active". Empty if invalid.
static std::optional<SelectorPart> ReadPart(std::string_view text) {
    SelectorPart part;
    while (!text.empty()) {
        const char first = text[0];
        const bool isType = IsNameLetter(first);
        if (!isType) text.remove_prefix(1); // everything else begins with '.', '#', ':' or '*'
        const std::string_view name = TakeName(text);
        if (first == '*' && name.empty()) continue; // matches any element, so it adds nothing to the part
        if (name.empty()) return std::nullopt;

        if (isType) {
            part.kind = Intern(name);
            part.specificity += TypeWeight;
        } else if (first == '.') {
            part.classes.push_back(Intern(name));
            part.specificity += ClassWeight;
        } else if (first == '#') {
            part.name = Intern(name);
            part.specificity += NameWeight;
        } else if (first == ':') {
            part.specificity += ClassWeight;
            if (name == "root")
                part.isRoot = true;
            else if (const auto state = StateNamed(name))
                part.states |= *state;
            else
                return std::nullopt;
        } else {
            return std::nullopt;
        }
    }
    return part;
}

static std::optional<StyleRule> ReadSelector(std::string_view text) {
    StyleRule rule;
    bool expectsPart = true;
    const std::string spaced = Replace(text, ">", " > ");
    for (auto word : Words(spaced)) {
        if (word == ">") {
            if (expectsPart) return std::nullopt;
            rule.parts.front().mustBeParent = true; // the part before the '>'
            expectsPart = true;
            continue;
        }
        auto part = ReadPart(word);
        if (!part) return std::nullopt;
        rule.specificity += part->specificity;
        rule.parts.insert(rule.parts.begin(), std::move(*part)); // the last word is the element itself
        expectsPart = false;
    }
    if (expectsPart) return std::nullopt;
    return rule;
}

// --- Sheets ---

void SheetReader::Read(std::string_view text, const std::string& file) {
    Source source(text, file);
    while (source.SkipBlanks()) {
        if (source.text[source.position] == '@')
            ReadAtRule(source);
        else
            ReadBlock(source);
    }
}

void SheetReader::ReadAtRule(Source& source) {
    const int line = source.Line();
    const std::string_view statement = source.ReadUpTo(";{");
    source.SkipBlock(); // some at-rules end with a block, and others with a semicolon
    source.Skip(';');
    constexpr std::string_view importKeyword = "@import ";
    if (statement.starts_with(importKeyword))
        Import(source, Trim(statement.substr(importKeyword.size())));
    else
        source.Report(line, fmt::format("'{}' is not known", statement));
}

void SheetReader::Import(Source& source, std::string_view address) {
    if (address.starts_with("url(") && address.ends_with(')'))
        address = address.substr(4, address.size() - 5);
    const std::string path = ResourcePath(address, source.file);
    const auto file = Resources::Find(path, AssetKind<StyleSheet>::Endings);
    if (!file) return source.Report(source.Line(), "there is no sheet '" + path + "'");
    if (openSheets.contains(path)) return source.Report(source.Line(), "'" + path + "' imports itself");
    openSheets.insert(path);
    Read(file->Text(), file->path);
    openSheets.erase(path);
}

void SheetReader::ReadBlock(Source& source) {
    const int line = source.Line();
    const std::string_view selectors = source.ReadUpTo("{}");
    if (!source.Skip('{')) return ReportMissingBlock(source, line, selectors);
    std::vector<Declaration> declarations = ReadDeclarations(source);
    Block block;
    block.rules = ReadSelectors(source, line, selectors);
    const bool isRoot = selectors == ":root";
    // Variables belong to the whole theme, so the block only gets the other declarations.
    block.declarations = StoreVariables(source, std::move(declarations), isRoot);
    if (!block.declarations.empty()) blocks.push_back(std::move(block));
}

// Returns a rule for each valid selector, without its style.
std::vector<StyleRule> SheetReader::ReadSelectors(Source& source, int line, std::string_view selectors) {
    std::vector<StyleRule> rules;
    for (auto selector : Split(selectors, ',')) {
        if (auto rule = ReadSelector(selector))
            rules.push_back(std::move(*rule));
        else
            source.Report(line, fmt::format("'{}' isn't a selector", Trim(selector)));
    }
    return rules;
}

// Stores the variables of a block, and returns its other declarations.
std::vector<SheetReader::Declaration>
SheetReader::StoreVariables(Source& source, std::vector<Declaration> declarations, bool isRoot) {
    std::vector<Declaration> others;
    for (Declaration& declaration : declarations) {
        const bool isVariable = declaration.name.starts_with("--");
        if (!isVariable)
            others.push_back(std::move(declaration));
        else if (isRoot)
            variables[declaration.name] = declaration.value;
        else
            source.Report(declaration.line, "variables belong in a :root rule");
    }
    return others;
}

void SheetReader::ReportMissingBlock(Source& source, int line, std::string_view selectors) {
    const bool hasSkippedBrace = source.Skip('}'); // reading would never get past this brace otherwise
    if (hasSkippedBrace && selectors.empty()) return source.Report(line, "this '}' closes nothing");
    const std::string_view firstLine = selectors.substr(0, selectors.find('\n'));
    source.Report(line, fmt::format("expected '{{' after '{}'", firstLine));
}

std::vector<SheetReader::Declaration> SheetReader::ReadDeclarations(Source& source) {
    std::vector<Declaration> declarations;
    while (source.SkipBlanks()) {
        if (source.Skip('}')) return declarations;
        const int line = source.Line();
        const std::string_view text = source.ReadUpTo(";}");
        source.Skip(';');
        if (text.empty()) continue;
        const size_t colon = text.find(':');
        if (colon == std::string_view::npos || text.find('{') != std::string_view::npos) {
            source.Report(line, fmt::format("expected 'property: value', found '{}'", text));
            continue;
        }
        const std::string value(Trim(text.substr(colon + 1)));
        declarations.push_back({.name = std::string(Trim(text.substr(0, colon))),
                                .value = WithResourcePaths(value, source.file),
                                .file = source.file,
                                .line = line});
    }
    source.Report(source.Line(), "expected '}'");
    return declarations;
}

// Finds the ')' for a '(' just before this position. Returns the text's size if there's none.
static size_t FindClosing(std::string_view text, size_t position) {
    int depth = 1;
    for (; position < text.size(); ++position) {
        if (text[position] == '(') ++depth;
        if (text[position] == ')') --depth;
        if (depth == 0) break;
    }
    return position;
}

// The value with its variables filled in. Empty if one is missing. `depth` is 0 for a declaration's own
// value, 1 for the value of a variable in it, and so on.
std::optional<std::string> SheetReader::Resolve(std::string_view value, int depth) const {
    constexpr int maxDepth = 20; // stops variables that refer to each other
    constexpr std::string_view opening = "var(";
    const size_t begin = value.find(opening);
    if (begin == std::string_view::npos) return std::string(value);
    const size_t argumentsBegin = begin + opening.size();
    const size_t end = FindClosing(value, argumentsBegin);
    if (end == value.size() || depth > maxDepth) return std::nullopt;

    const auto variable = ResolveVariable(value.substr(argumentsBegin, end - argumentsBegin), depth);
    // Give up before resolving the rest. Otherwise, a variable that refers to itself twice would double the
    // work at each depth.
    if (!variable) return std::nullopt;
    const auto rest = Resolve(value.substr(end + 1), depth);
    if (!rest) return std::nullopt;
    return std::string(value.substr(0, begin)) + *variable + *rest;
}

// The arguments of var() are "--NAME" or "--NAME, FALLBACK".
std::optional<std::string> SheetReader::ResolveVariable(std::string_view arguments, int depth) const {
    const size_t comma = arguments.find(',');
    const auto variable = variables.find(Trim(arguments.substr(0, comma)));
    if (variable != variables.end()) return Resolve(variable->second, depth + 1);
    const bool hasFallback = comma != std::string_view::npos;
    if (!hasFallback) return std::nullopt;
    return Resolve(Trim(arguments.substr(comma + 1)), depth + 1);
}

void SheetReader::Apply(const Declaration& declaration, PartialStyle& style) const {
    const auto& [name, text, file, line] = declaration;
    if (PropertiesNamed(name).none())
        return ReportContentError(file, line, "there is no property '" + name + "'");
    const auto value = Resolve(text);
    if (!value) return ReportContentError(file, line, "'" + text + "' uses a variable that doesn't exist");
    if (!ReadDeclaration(name, *value, style))
        ReportContentError(file, line, "'" + name + "' can't be '" + *value + "'");
}

std::vector<StyleRule> SheetReader::TakeRules() {
    std::vector<StyleRule> rules;
    for (Block& block : blocks) {
        auto style = std::make_shared<PartialStyle>();
        for (const Declaration& declaration : block.declarations) Apply(declaration, *style);
        for (StyleRule& rule : block.rules) {
            rule.style = style;
            rule.order = uint32_t(rules.size());
            rules.push_back(std::move(rule));
        }
    }
    blocks.clear();
    return rules;
}
