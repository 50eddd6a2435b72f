// DataAsset: an authored record that others refer to. They all share one object.
//
//     class MinigamesSO : public DataAsset {
//     public:
//         std::vector<GameListing> games;
//         void Fields(Archive& archive) override { EACH_FIELD(archive, games); }
//     };
//     DATA_ASSET(MinigamesSO)   // in its source
//
// The file's root element names the class, so a field for a base class takes assets of derived ones.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/base/Kinds.h"

class DataAsset {
public:
    virtual ~DataAsset() = default;
    virtual void Fields(Archive& archive) = 0;

    std::string name; // its file name, without extension
};

using DataAssetKinds = Kinds<std::shared_ptr<DataAsset>>;
#define DATA_ASSET(Type)                                                                                     \
    static const DataAssetKinds dataAsset##Type(                                                             \
        #Type, []() -> std::shared_ptr<DataAsset> { return std::make_shared<Type>(); });

template <> struct AssetKind<DataAsset> {
    static constexpr const char* Endings = ".xml";
    // The asset is registered before its fields are read, so assets can refer to each other.
    static std::shared_ptr<DataAsset> Load(const ResourceFile& file);
};

template <std::derived_from<DataAsset> T> struct AssetKind<T> {
    static constexpr const char* Endings = ".xml";
    static std::shared_ptr<T> Load(const ResourceFile& file) {
        return std::dynamic_pointer_cast<T>(AssetKind<DataAsset>::Load(file));
    }
};

// A field that names a data asset by its path. In a list, an element can also define one inline.
template <std::derived_from<DataAsset> T> struct Field<Asset<T>> {
    static void Visit(Archive& archive, Asset<T>& asset) {
        // Type() is the name of a list's element. If that's a class of data assets, it's defined inline.
        auto inlineAsset = std::dynamic_pointer_cast<T>(DataAssetKinds::New(archive.Type()));
        if (!inlineAsset) return AssetField<T>::Visit(archive, asset);
        asset = inlineAsset;
        archive.Record([&] { inlineAsset->Fields(archive); });
    }
};
