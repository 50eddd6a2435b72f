#include "engine/assets/DataAsset.h"

#include "engine/base/Xml.h"

std::shared_ptr<DataAsset> AssetKind<DataAsset>::Load(const ResourceFile& file) {
    static std::unordered_map<std::string, std::weak_ptr<DataAsset>> cache;
    auto& cached = cache[file.diskPath.string()];
    if (auto asset = cached.lock()) return asset;

    auto root = ParseXml(file.Text(), file.path);
    if (!root) return nullptr;
    auto asset = DataAssetKinds::New(root->name);
    if (!asset) return nullptr; // a scene, a layout or a template
    asset->name = file.diskPath.stem().string();
    cached = asset; // before reading its fields, which may refer back to it
    XmlReader reader(*root, file.path);
    reader.Record([&] { asset->Fields(reader); });
    return asset;
}
