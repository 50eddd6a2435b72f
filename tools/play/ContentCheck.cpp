#include "tools/play/ContentCheck.h"

#include "engine/assets/DataAsset.h"
#include "engine/base/LogListener.h"
#include "engine/draw/Font.h"
#include "engine/scene/ObjectBuilder.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/ui/LayoutTemplate.h"

#include <algorithm>
#include <iostream>
#include <set>

namespace fs = std::filesystem;

static void ReadDocument(const std::string& path) {
    const auto file = Resources::Find(path, ".xml");
    const auto root = file ? ParseXml(file->Text(), file->path) : std::nullopt;
    if (!root) return;
    if (root->name == "Scene")
        ObjectBuilder::BuildAll(*root, file->path);
    else if (root->name == "Object")
        Resources::Load<ObjectTemplate>(path)->Stored();
    else if (DataAssetKinds::New(root->name))
        Resources::Load<DataAsset>(path);
    else if (ElementKinds::New(root->name))
        Resources::Load<LayoutTemplate>(path)->Instantiate();
    // Others, such as animations and style sheets, are read with those that name them.
}

bool ContentCheck::Read(const fs::path& products, const std::vector<fs::path>& sources) {
    std::set<std::string> faults; // some files are read more than once
    Log::echo = false;
    const LogListener listener([&](LogKind kind, const std::string& text) {
        const fs::path file = text.substr(0, text.find(':')); // as the app names it
        const bool isAboutContent = kind != LogKind::Info && exists(products / file);
        if (!isAboutContent || !faults.insert(text).second) return;
        const auto folder = std::ranges::find_if(sources, [&](auto& each) { return exists(each / file); });
        std::cerr << (folder == sources.end() ? products : *folder).string() << '/' << text << '\n';
    });
    Resources::SetFolder(products);
    if (exists(products / "Fonts"))
        Font::Load(products / "Fonts"); // some pages measure texts as they are read
    for (auto& folder : sources)
        for (auto& entry : fs::recursive_directory_iterator(folder)) {
            const fs::path path = entry.path().lexically_relative(folder);
            const bool isPart = std::ranges::find(path, "Shapes") != path.end();
            if (path.extension() == ".xml" && !isPart) ReadDocument(fs::path(path).replace_extension());
        }
    return faults.empty();
}
