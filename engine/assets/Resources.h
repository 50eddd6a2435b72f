// Resources: what the content build produced, by path without extension: Resources::Load<Picture>("UI/icon").
//
// Each path gives one shared object, and loading it again is cheap. Missing files and wrong types give null.
// To add a type of asset, specialize AssetKind next to its class:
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
    std::string path; // as shown in messages, with extension
    std::filesystem::path diskPath;

    std::string Text() const;
};

class Resources {
public:
    static void SetFolder(const std::filesystem::path& folder);
    static const std::filesystem::path& Folder();
    // The folder for content downloaded later. It adds to the first one but overrides nothing in it.
    static void SetSecondFolder(const std::filesystem::path& folder);
    // Call after adding or removing files.
    static void FilesChanged();

    template <class T> static Asset<T> Load(const std::string& path) {
        auto& cached = Cache<T>()[path];
        if (cached) return cached;
        if (auto file = Find(path, AssetKind<T>::Endings)) cached = Read<T>(*file);
        return cached;
    }
    // All assets of one type in a folder, by file name, e.g. the pictures in a sheet.
    template <class T>
    static std::vector<std::pair<std::string, Asset<T>>> LoadAll(const std::string& folder) {
        std::vector<std::pair<std::string, Asset<T>>> all;
        for (std::string& name : NamesIn(folder))
            if (Asset<T> asset = Load<T>(folder + "/" + name)) all.emplace_back(std::move(name), asset);
        return all;
    }

    // Reads a file into a new object that isn't shared. If the file is broken, reports that and returns null.
    template <class T> static std::shared_ptr<T> Read(const ResourceFile& file) {
        try {
            return AssetKind<T>::Load(file);
        } catch (const std::exception& error) {
            ReportBroken(file, error.what());
            return nullptr;
        }
    }

    // Tries the exact spelling first, then ignores case.
    static std::optional<ResourceFile> Find(const std::string& path, const char* endings);
    // The names in a folder without extensions, sorted.
    static std::vector<std::string> NamesIn(const std::string& folder);

    // Releases everything. Assets still in use stay alive.
    static void Forget();

private:
    template <class T> using Shared = std::unordered_map<std::string, std::shared_ptr<T>>;
    template <class T> static Shared<T>& Cache() {
        static Shared<T> cache;
        static bool isRegistered = false;
        if (!isRegistered) OnForget([] { cache.clear(); });
        isRegistered = true;
        return cache;
    }
    static void OnForget(void (*clear)());
    static void ReportBroken(const ResourceFile& file, const char* what);
};

template <> struct AssetKind<std::string> {
    static constexpr const char* Endings = ".txt .json .md";
    static std::shared_ptr<std::string> Load(const ResourceFile& file);
};

// A field that names an asset by its path.
template <class T> struct AssetField {
    static void Visit(Archive& archive, Asset<T>& asset) {
        // A copy of a live object shares its assets. Documents name them by their paths.
        if (archive.TryCopy(asset)) return;
        std::string path; // stays empty when writing: no assets are ever saved
        archive.Value(path);
        if (!archive.IsReading()) return;
        asset = path.empty() ? nullptr : Resources::Load<T>(path);
        if (!asset && !path.empty())
            archive.Report("there is no " + std::string(TypeName<T>()) + " '" + path + "'");
    }
};
template <class T> struct Field<Asset<T>> : AssetField<T> {};
