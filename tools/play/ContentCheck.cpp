#include "tools/play/ContentCheck.h"

#include "engine/assets/DataAsset.h"
#include "engine/base/LogListener.h"
#include "engine/base/Nearest.h"
#include "engine/base/Text.h"
#include "engine/draw/Font.h"
#include "engine/scene/ObjectBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/LayoutTemplate.h"

#include <fmt/core.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <iostream>
#include <regex>
#include <set>

namespace fs = std::filesystem;

// Builds what the document describes, as the app does, so that all mistakes in it are logged.
static void ReadDocument(const std::string& path) {
    const auto file = Resources::Find(path, ".xml");
    const auto root = file ? ParseXml(file->Text(), file->path) : std::nullopt;
    if (!root) return;
    if (root->name == "Scene")
        ObjectBuilder::BuildAll(*root, file->path);
    else if (root->name == "Object")
        Resources::Load<ObjectTemplate>(path)->Prototype();
    else if (DataAssetKinds::New(root->name)) // null if there's no such kind
        Resources::Load<DataAsset>(path);
    else if (ElementKinds::New(root->name))
        Resources::Load<LayoutTemplate>(path)->Instantiate();
    // Other files, such as animations and style sheets, are read by the documents that refer to them.
}

using NameHandler = std::function<void(const std::string& name, const std::string& location)>;

// Calls `handle` for each name that the pattern finds in files of these kinds, with its file and line.
static void EachName(const std::vector<fs::path>& folders, const std::vector<fs::path>& kinds,
                     const std::regex& pattern, const NameHandler& handle) {
    for (auto& folder : folders)
        for (auto& entry : fs::recursive_directory_iterator(folder)) {
            if (std::ranges::count(kinds, entry.path().extension()) == 0) continue;
            std::ifstream file(entry.path());
            int number = 0;
            for (std::string line; std::getline(file, line);) {
                ++number;
                const std::sregex_iterator first(line.begin(), line.end(), pattern), end;
                for (auto match = first; match != end; ++match)
                    handle(match->str(1), fmt::format("{}:{}", entry.path().string(), number));
            }
        }
}

// Documents and code trigger a figure's moves by name. Returns an error for each name that no figure has.
static std::set<std::string> UnknownMoves(const std::vector<fs::path>& folders) {
    std::vector<std::string> moves;
    EachName(folders, {".figure"}, std::regex(R"(\son=["']([^"']+))"),
             [&](auto& move, auto&) { moves.push_back(move); });
    std::set<std::string> faults;
    const auto check = [&](const std::string& name, const std::string& location) {
        static const std::regex filledIn(R"(\{[^}]*\})"); // by code, as in "triggerJump{:03}"
        const std::regex pattern(std::regex_replace(name, filledIn, ".+"));
        if (std::ranges::none_of(moves, [&](auto& move) { return std::regex_match(move, pattern); }))
            faults.insert(fmt::format("{}: no figure has a move on '{}'{}", location, name,
                                      NearestNameHint(name, moves)));
    };
    EachName(folders, {".xml"}, std::regex(R"(Triggers=["']([^"']+))"), [&](auto& names, auto& location) {
        for (auto name : Words(names)) check(std::string(name), location);
    });
    // Finds the names in Fire("jump") and "triggerJump". The second name includes the word "trigger", so
    // (?=…) only checks that it comes next, without skipping it.
    EachName(folders, {".cpp", ".h"}, std::regex(R"--((?:Fire\(|(?="trigger[A-Z]))"([^"]+))--"), check);
    return faults;
}

static void ReadDocuments(const std::vector<fs::path>& sources) {
    for (auto& folder : sources)
        for (auto& entry : fs::recursive_directory_iterator(folder)) {
            const fs::path path = entry.path().lexically_relative(folder);
            // The files in such folders aren't documents yet: the content build makes some out of them.
            const bool isTemplate = std::ranges::find(path, "Shapes") != path.end();
            if (path.extension() == ".xml" && !isTemplate) ReadDocument(fs::path(path).replace_extension());
        }
}

bool ContentCheck::Read(const fs::path& products, const std::vector<fs::path>& sources) {
    std::set<std::string> faults; // some files are read more than once, but each fault is printed only once
    Log::echo = false;            // only faults are printed, not the whole log
    // Prints a fault with the path of the source file, since whoever corrects it needs that one.
    const LogListener listener([&](LogKind kind, const std::string& text) {
        const fs::path file = text.substr(0, text.find(':')); // relative to the content folder
        const bool isAboutContent = kind != LogKind::Info && exists(products / file);
        if (!isAboutContent || faults.contains(text)) return;
        faults.insert(text);
        const auto folder = std::ranges::find_if(sources, [&](auto& each) { return exists(each / file); });
        std::cerr << (folder == sources.end() ? products : *folder).string() << '/' << text << '\n';
    });
    Resources::SetFolder(products);
    if (exists(products / "Fonts")) Font::Load(products / "Fonts"); // some pages measure text while loading
    ReadDocuments(sources);
    const auto unknownMoves = UnknownMoves(sources);
    for (auto& fault : unknownMoves) std::cerr << fault << '\n';
    return faults.empty() && unknownMoves.empty();
}
