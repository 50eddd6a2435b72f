// A picture from a file. It is decoded when it is first drawn; only its size is read before.
//
// Large ones are decoded by workers and handed to the graphics card in strips, and show nothing until they
// are there, some frames later. After a change of scene the pixels go of all that isn't shown any more. What
// was scrolled far out of view keeps a small copy, which shows at once when it comes back.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/draw/Texture.h"

#include <future>

class Picture : public Texture {
public:
    explicit Picture(std::filesystem::path pngFile); // throws if there is no such picture
    ~Picture() override;
    unsigned Handle() override;
    void Finish() override;
    bool Prepare() override;

    static bool AreLoading(); // whether pictures are still on their way
    static void FinishAll();

private:
    using Pixels = std::vector<uint8_t>;

    // What a picture has:      decoding  pixels  handle  small
    //     not shown yet
    //     a worker decodes it     x                        (x)
    //     on its way to the card             x       x     (x)
    //     there                                      x
    //     far out of view                                   x
    // (x): if it has been out of view before; the small copy shows in the meantime.
    bool HasBegun() const { return handle || decoding.valid(); }
    bool IsThere() const { return handle && pixels.empty(); }
    void Begin(std::future<Pixels> decoded);
    void Take(size_t mostRows); // of its pixels, if they are decoded
    void Free();
    void Shrink();
    static void LoadMore();
    static void FreeUnused();
    static void ShrinkFarAway();
    static const class StepHook loadMore;

    const std::filesystem::path file;
    std::future<Pixels> decoding;
    Pixels pixels;                    // decoded, until the graphics card has them all
    int rows = 0;                     // that the graphics card has
    std::unique_ptr<Texture> small;   // in its place, until it is there again
    int64_t begun = 0, lastShown = 0; // frames

    static inline std::vector<Picture*> loading, loaded;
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
        if (archive.AsItIs(sprite)) return;
        Asset<Picture> picture;
        Field<Asset<Picture>>::Visit(archive, picture);
        if (archive.IsReading()) sprite = Sprite(picture.Shared());
    }
};
