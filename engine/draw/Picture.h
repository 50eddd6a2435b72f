// A picture from a file. It's decoded when it's first drawn; until then, only its size is read.
//
// Large pictures are decoded by workers and uploaded to the graphics card in strips, so they only appear a
// few frames later. After a scene change, pictures that are no longer shown free their pixels. A picture
// scrolled far out of view keeps a small copy, which is shown immediately when it comes back.
#pragma once

#include "engine/assets/Resources.h"
#include "engine/draw/Texture.h"

#include <future>

class Picture : public Texture {
public:
    explicit Picture(std::filesystem::path pngFile); // throws if the file can't be read
    ~Picture() override;
    unsigned Handle() override;
    void Finish() override;
    bool Prepare() override;

    static bool AreLoading();
    static void FinishAll();

private:
    using Pixels = std::vector<uint8_t>;

    // What a picture has:      decoding  pixels  handle  smallCopy
    //     not shown yet
    //     being decoded           x                         (x)
    //     being uploaded                     x       x      (x)
    //     loaded                                     x
    //     far out of view                                    x
    // (x): only if it was out of view before; the small copy is shown in the meantime.
    bool HasStarted() const { return handle || decoding.valid(); }
    bool IsLoaded() const { return handle && pixels.empty(); }
    bool IsLarge() const;
    bool IsHeldBack() const;
    void StartLoading(std::future<Pixels> decoded);
    void UploadIfDecoded(size_t maxRows);
    void EndLoading();
    void Free();
    void Shrink();
    static void UpdateAll();
    static void LoadMore();
    static void FreeUnused();
    static void FreeOldScene();
    static void ShrinkLongUnseen();
    static const class StepHook updateAll;

    const std::filesystem::path file;
    std::future<Pixels> decoding;
    Pixels pixels;                      // decoded pixels, kept until all are uploaded
    int uploadedRows = 0;               // including those of its mipmaps
    std::unique_ptr<Texture> smallCopy; // shown until the full picture has loaded again
    int64_t startFrame = 0;             // when it started loading
    int64_t lastRequestedFrame = 0;     // when it was last drawn or prepared

    static inline std::vector<Picture*> loading, loaded;
    static inline int64_t sceneChangeFrame = 0; // 0 once the previous scene's pictures are freed
};

template <> struct AssetKind<Picture> {
    static constexpr const char* Endings = ".png";
    static std::shared_ptr<Picture> Load(const ResourceFile& file) {
        return std::make_shared<Picture>(file.diskPath);
    }
};

// In files, a sprite is written as the name of a whole picture.
template <> struct Field<Sprite> {
    static void Visit(Archive& archive, Sprite& sprite) {
        if (archive.TryCopy(sprite)) return;
        Asset<Picture> picture;
        Field<Asset<Picture>>::Visit(archive, picture);
        if (archive.IsReading()) sprite = Sprite(picture.Shared());
    }
};
