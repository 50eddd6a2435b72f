// PackageFile: a tar archive of other files, such as a film that was put on the device.
//
//     auto package = PackageFile::Open("Film.tar");
//     Asset<VideoClip> clip = package ? package->Load<VideoClip>("Film") : nullptr;
//
// Keep the package while a film or sound from it plays.
#pragma once

#include "engine/assets/Resources.h"

class PackageFile {
public:
    // Opens a package in the data folder; null on failure.
    static std::unique_ptr<PackageFile> Open(const std::string& name);
    PackageFile(const PackageFile&) = delete;
    ~PackageFile(); // also deletes the files unpacked from it

    // By its name in the package, without extension; null if there is none.
    template <class T> Asset<T> Load(const std::string& name) const {
        for (auto ending : Words(AssetKind<T>::Endings))
            if (auto file = Unpack(name + std::string(ending))) return Resources::Read<T>(*file);
        return nullptr;
    }

private:
    explicit PackageFile(const std::filesystem::path& file);
    std::optional<ResourceFile> Unpack(const std::string& name) const;

    const std::filesystem::path archive, unpacked;
};
