#include "tools/content_build/DrawingCheck.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "tools/content_build/Job.h"
#include "tools/content_build/Variables.h"
#include "tools/content_build/Xml.h"
#include <algorithm>
#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <map>
#include <mutex>
#include <pugixml.hpp>
#include <set>
#include <string>
#include <vector>

namespace fs = std::filesystem;

namespace {

void EachNode(const pugi::xml_document& document, const std::function<void(const pugi::xml_node&)>& visit) {
    document.find_node([&](const pugi::xml_node& node) {
        visit(node);
        return false; // goes on to the next one
    });
}

// A drawing, or a file whose shapes it uses.
struct SourceFile {
    std::string text;
    pugi::xml_document document;
    std::set<std::string> variables;  // those it asks for
    std::vector<fs::path> otherFiles; // those whose shapes it uses

    explicit SourceFile(const fs::path& path) : text(Job().Read(path)), document(ParseDocument(path, text)) {
        constexpr std::string_view call = "var(";
        for (size_t begin = text.find("var(--"); begin != text.npos; begin = text.find("var(--", begin + 1)) {
            const size_t nameBegin = begin + call.size(), nameEnd = text.find_first_of("), ", nameBegin);
            variables.insert(text.substr(nameBegin, nameEnd - nameBegin)); // including its dashes: "--sky"
        }
        const auto addFileOf = [&](std::string_view shape) { // "../Shapes/Sun.svg#sun"
            const size_t hash = shape.find('#');
            if (hash == 0 || hash == shape.npos) return;
            otherFiles.push_back((path.parent_path() / shape.substr(0, hash)).lexically_normal());
        };
        EachNode(document, [&](const pugi::xml_node& node) {
            addFileOf(node.attribute("href").value());
            EachVariable(node.attribute("style").value(), [&](auto, auto value) { addFileOf(value); });
        });
    }
};

// Reads each file only once, no matter how many pictures use it.
const SourceFile& Open(const fs::path& path) {
    static std::map<fs::path, SourceFile> files;
    static std::mutex mutex;
    const std::scoped_lock lock(mutex);
    return files.try_emplace(path, path).first->second;
}

// Adds a file and all others whose shapes it uses, with the variables that they ask for.
void AddFile(const fs::path& path, std::set<fs::path>& paths, std::set<std::string>& variables) {
    if (!exists(path)) return;
    const bool isNew = paths.insert(path).second;
    if (!isNew) return;
    const SourceFile& file = Open(path);
    variables.insert(file.variables.begin(), file.variables.end());
    for (auto& other : file.otherFiles) AddFile(other, paths, variables);
}

// The first word that isn't a number, or "". Variables and `at(...)` keys count as numbers.
std::string FindNonNumber(std::string text) {
    for (const char* name : {"var", "at"})
        while (const auto call = FindCall(text, name)) text.replace(call->begin, call->length, "0");
    std::ranges::replace_if(text, [](char c) { return c == ',' || c == '(' || c == ')'; }, ' ');
    static constexpr std::string_view transforms[] = {"translate", "rotate", "scale",
                                                      "skewX",     "skewY",  "matrix"};
    for (auto word : Words(text)) {
        double number;
        if (!ParseNumber(word, number) && !std::ranges::count(transforms, word)) return std::string(word);
    }
    return {};
}

// What's wrong with an element, or "".
std::string FindError(const pugi::xml_node& node, const std::set<std::string>& variables) {
    if (node.parent().name() == std::string_view("move")) return {}; // its attributes hold keys, not numbers
    for (const char* name : {"transform", "viewBox", "x", "y", "cx", "cy", "r", "rx", "ry", "points"})
        if (const std::string word = FindNonNumber(node.attribute(name).value()); !word.empty())
            return fmt::format("'{}' isn't a number", word);
    std::string error;
    EachVariable(node.attribute("style").value(), [&](auto name, auto) {
        if (!variables.contains(std::string(name)))
            error = fmt::format("no shape asks for {}{}", name,
                                NearestNameHint(name, {variables.begin(), variables.end()}));
    });
    return error;
}

} // namespace

void CheckDrawing(Job& drawing) {
    std::set<fs::path> paths;
    std::set<std::string> variables;
    for (auto& [name, color] : ReadPalette(drawing)) variables.insert(name);
    AddFile(drawing.source, paths, variables);
    for (auto& path : paths) {
        const SourceFile& file = Open(path);
        EachNode(file.document, [&](const pugi::xml_node& node) {
            const std::string error = FindError(node, variables);
            if (!error.empty()) throw Broken(path, file.text, size_t(node.offset_debug()), error);
        });
    }
}
