// ContentPackages: parts of the content that stay on a server until needed, such as a game's scene and
// pictures. Once downloaded, Resources and Scenes find them like any other content.
//
//     co_await ContentPackages::I().Open();
//     if (!ContentPackages::I().IsComplete("Party")) co_await ContentPackages::I().Download("Party");
//     Scenes::Load("Party");
//
// A key is the name of a package, or the path of a single file in one. Exceptions say what failed.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Singletons.h"
#include "engine/base/Task.h"

#include <cstdint>
#include <map>
#include <set>

class ContentPackages : public Kept {
public:
    static ContentPackages& I() { return Single<ContentPackages>(); }
    // The URL of the server's package folder, with a trailing slash.
    static inline std::string Address;

    // Downloads the catalogue if the device has none.
    Task<> Open();
    // Checks the server for a new catalogue. Returns its name, or an empty list if there is none. Update then
    // puts it into use.
    Task<std::vector<std::string>> FindUpdates();
    Task<> Update(std::vector<std::string> catalogues);

    // Includes everything the key depends on; 0 if it's all on the device.
    int64_t BytesToFetch(const std::string& key) const;
    // Also false for a key that isn't in the catalogue.
    bool IsComplete(const std::string& key) const;

    // Downloaded files are kept, even if others fail. Progress goes from 0 to 1.
    Task<> Download(std::string key, std::function<void(double)> progress = {}, CancellationToken token = {});

    // An asset by its file path, with extension; downloaded first if needed. Null if that fails.
    template <class T> Task<Asset<T>> Load(std::string key) {
        if (!co_await Fetch(key)) co_return nullptr;
        co_return Resources::Load<T>(std::filesystem::path(key).replace_extension().string());
    }

protected:
    void Initialize() override;

private:
    struct File {
        int64_t bytes = 0;
        std::string checksum; // also its name on the server
        FIELDS(bytes, checksum)
    };
    using FilesByPath = std::map<std::string, File>;
    struct Package {
        std::vector<std::string> needs; // other packages
        FilesByPath files;
        FIELDS(needs, files)
    };
    struct Catalogue {
        std::map<std::string, Package> packages;
        FIELDS(packages)
    };

    static Catalogue ParseCatalogue(const std::string& text);
    static Task<std::string> FetchCatalogue();
    void UseCatalogue(const std::string& text);
    void RemoveUnlisted();

    FilesByPath MissingFiles(const std::string& key) const;
    FilesByPath FilesOf(const std::string& key) const;
    // Includes the files of all packages it needs.
    void AddFilesOf(const std::string& key, FilesByPath& files, std::set<std::string>& visited) const;
    bool IsStored(const std::string& path, const File& file) const;
    Task<> FetchFile(std::string path, File file, std::function<void(double)> progress,
                     CancellationToken token);
    void Install(const std::filesystem::path& download, const std::string& path, const File& file);
    Task<bool> Fetch(std::string key);

    std::filesystem::path folder;
    std::string catalogueText;
    std::string fetchedText; // the server's catalogue, which Update puts into use
    Catalogue catalogue;
    std::map<std::string, std::string> storedChecksums; // of the files on the device, by path
};
