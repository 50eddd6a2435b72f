#include "tools/content_build/DrawingCheck.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Variables.h"
#include "tools/content_build/Xml.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <map>
#include <mutex>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

// A drawing, or a file whose shapes it uses.
struct Sheet {
    std::string text;
    pugi::xml_document document;
    std::set<std::string> asksFor; // variables it uses
    std::vector<fs::path> uses;    // other files it needs

    explicit Sheet(const fs::path& file) : text(Job().Read(file)), document(ParseDocument(file, text)) {
        for (size_t at = 0; (at = text.find("var(--", at)) != text.npos; ++at)
            asksFor.emplace(text, at + 4, text.find_first_of("), ", at) - at - 4);
        document.find_node([&](const pugi::xml_node& node) {
            const auto use = [&](auto, std::string_view shape) {
                if (const size_t end = shape.find('#'); end != 0 && end != shape.npos)
                    uses.push_back((file.parent_path() / shape.substr(0, end)).lexically_normal());
            };
            use("", node.attribute("href").value());
            EachVariable(node.attribute("style").value(), use);
            return false;
        });
    }
};

// Reads each file only once, no matter how many pictures use it.
const Sheet& SheetOf(const fs::path& file) {
    static std::map<fs::path, Sheet> sheets;
    static std::mutex mutex;
    const std::scoped_lock lock(mutex);
    return sheets.try_emplace(file, file).first->second;
}

void AddVariables(const fs::path& file, std::set<fs::path>& seen, std::set<std::string>& variables) {
    if (!exists(file) || !seen.insert(file).second) return;
    const Sheet& sheet = SheetOf(file);
    variables.insert(sheet.asksFor.begin(), sheet.asksFor.end());
    for (auto& other : sheet.uses) AddVariables(other, seen, variables);
}

// The first word that isn't a number, or "". Variables and `at(...)` keys count as numbers.
std::string FindNoNumber(std::string text) {
    for (const char* name : {"var", "at"})
        while (const auto call = FindCall(text, name)) text.replace(call->begin, call->length, "0");
    std::ranges::replace_if(text, [](char c) { return c == ',' || c == '(' || c == ')'; }, ' ');
    static constexpr std::string_view moves[] = {"translate", "rotate", "scale", "skewX", "skewY", "matrix"};
    for (auto word : Words(text))
        if (double number; !ParseNumber(word, number) && !std::ranges::count(moves, word))
            return std::string(word);
    return {};
}

std::string FaultOf(const pugi::xml_node& node, const std::set<std::string>& variables) {
    if (node.parent().name() == std::string_view("move")) return {}; // its attributes hold keys, not numbers
    for (const char* name : {"transform", "viewBox", "x", "y", "cx", "cy", "r", "rx", "ry", "points"})
        if (const std::string word = FindNoNumber(node.attribute(name).value()); !word.empty())
            return fmt::format("'{}' isn't a number", word);
    std::string fault;
    EachVariable(node.attribute("style").value(), [&](auto name, auto) {
        if (!variables.contains(std::string(name)))
            fault = fmt::format("no shape asks for {}{}", name,
                                ButNearest(name, {variables.begin(), variables.end()}));
    });
    return fault;
}

} // namespace

void CheckDrawing(Job& drawing) {
    std::set<fs::path> files;
    std::set<std::string> variables;
    for (auto& [name, color] : ReadPalette(drawing)) variables.insert(name);
    AddVariables(drawing.source, files, variables);
    for (auto& file : files) {
        const Sheet& sheet = SheetOf(file);
        sheet.document.find_node([&](const pugi::xml_node& node) {
            if (const std::string fault = FaultOf(node, variables); !fault.empty())
                throw Broken(file, sheet.text, size_t(node.offset_debug()), fault);
            return false;
        });
    }
}
