// A picture from a file. It is decoded when it is first drawn; only its size is read before.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/draw/Texture.h"

class Picture : public Texture {
public:
    explicit Picture(std::filesystem::path pngFile); // throws if there is no such picture
    unsigned Handle() override;

private:
    const std::filesystem::path file;
};

template <> struct AssetKind<Picture> {
    static constexpr const char* Endings = ".png";
    static std::shared_ptr<Picture> Load(const ResourceFile& file) {
        return std::make_shared<Picture>(file.place);
    }
};

// A sprite names a whole picture.
template <> struct Field<Sprite> {
    static void Visit(Archive& archive, Sprite& sprite) {
        Asset<Picture> picture;
        Field<Asset<Picture>>::Visit(archive, picture);
        if (archive.IsReading()) sprite = Sprite(picture.Shared());
    }
};
