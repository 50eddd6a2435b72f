// Resources: what the content build has made, by path without file ending:
// Resources::Load<Picture>("UI/icon").
//
// One path gives one shared object, and asking again is cheap. A missing path or another kind gives none.
// A room adds its kind of asset by a specialisation of AssetKind beside the asset's class:
//
//     template <> struct AssetKind<Picture> {
//         static constexpr const char* Endings = ".png .jpg";
//         static std::shared_ptr<Picture> Load(const ResourceFile& file);
//     };
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Fields.h"

#include <filesystem>

template <class T> struct AssetKind;

struct ResourceFile {
    std::string path; // as messages name it, with its ending
    std::filesystem::path place;

    std::string Text() const;
};

class Resources {
public:
    static void SetFolder(const std::filesystem::path& folder);
    static const std::filesystem::path& Folder();
    // Where lies what came later, over the network. It adds to the first folder, and hides nothing of it.
    static void SetSecondFolder(const std::filesystem::path& folder);
    // Files have come or gone.
    static void FilesChanged();

    template <class T> static Asset<T> Load(const std::string& path) {
        auto& shared = Cache<T>()[path];
        if (!shared)
            if (auto file = Find(path, AssetKind<T>::Endings)) shared = Read<T>(*file);
        return shared;
    }
    // Everything of the kind that lies in a folder, by file name, such as the pictures of a sheet.
    template <class T>
    static std::vector<std::pair<std::string, Asset<T>>> LoadAll(const std::string& folder) {
        std::vector<std::pair<std::string, Asset<T>>> all;
        for (std::string& name : NamesIn(folder))
            if (Asset<T> asset = Load<T>(folder + "/" + name)) all.emplace_back(std::move(name), asset);
        return all;
    }

    // A file of its own, which nobody shares; none after a report if it is broken.
    template <class T> static std::shared_ptr<T> Read(const ResourceFile& file) {
        try {
            return AssetKind<T>::Load(file);
        } catch (const std::exception& error) {
            ReportBroken(file, error.what());
            return nullptr;
        }
    }

    // The exact spelling first, then the path with the case of letters ignored.
    static std::optional<ResourceFile> Find(const std::string& path, const char* endings);
    // The names in a folder without their endings, in order.
    static std::vector<std::string> NamesIn(const std::string& folder);

    // Lets go of everything; what is still in use stays with its users.
    static void Forget();

private:
    template <class T> using Shared = std::unordered_map<std::string, std::shared_ptr<T>>;
    template <class T> static Shared<T>& Cache() {
        static Shared<T> cache;
        [[maybe_unused]] static const bool known = (OnForget([] { cache.clear(); }), true);
        return cache;
    }
    static void OnForget(void (*clear)());
    static void ReportBroken(const ResourceFile& file, const char* what);
};

// Texts.
template <> struct AssetKind<std::string> {
    static constexpr const char* Endings = ".txt .json .md";
    static std::shared_ptr<std::string> Load(const ResourceFile& file);
};

// A field that names an asset by its path.
template <class T> struct AssetField {
    static void Visit(Archive& archive, Asset<T>& asset) {
        if (archive.AsItIs(asset)) return;
        std::string path;
        archive.Value(path);
        if (!archive.IsReading()) return;
        asset = path.empty() ? nullptr : Resources::Load<T>(path);
        if (!asset && !path.empty())
            archive.Report("there is no " + std::string(TypeName<T>()) + " '" + path + "'");
    }
};
template <class T> struct Field<Asset<T>> : AssetField<T> {};
