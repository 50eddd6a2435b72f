#include "engine/draw/Picture.h"
#include "engine/assets/Bundle.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Singletons.h"
#include "engine/base/Workers.h"
#include "engine/draw/PngReader.h"
#include "engine/scene/Scenes.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>

#include <limits>
#include <span>

namespace {

constexpr size_t BytesPerPixel = 4; // one for each channel: red, green, blue and alpha

// A picture or one of the smaller copies that follow it, each half the size of the previous one. When a
// picture is shown small, the graphics card reads the copy that fits.
struct Mipmap {
    int width, height;
    int firstRow; // counted across all mipmaps, starting at the picture's first row
    size_t firstByte;

    int EndRow() const { return firstRow + height; }
    size_t EndByte() const { return firstByte + size_t(width) * size_t(height) * BytesPerPixel; }
};

std::vector<Mipmap> MipmapsOf(Vector2 size) {
    std::vector<Mipmap> mipmaps{{.width = int(size.x), .height = int(size.y), .firstRow = 0, .firstByte = 0}};
    while (mipmaps.back().width > 1 || mipmaps.back().height > 1) {
        const Mipmap& last = mipmaps.back();
        mipmaps.push_back({.width = std::max(last.width / 2, 1),
                           .height = std::max(last.height / 2, 1),
                           .firstRow = last.EndRow(),
                           .firstByte = last.EndByte()});
    }
    return mipmaps;
}

// Each pixel of the smaller mipmap is the average of four pixels of the larger one.
void Halve(const Mipmap& larger, const Mipmap& smaller, std::vector<uint8_t>& pixels) {
    const size_t bytesPerRow = size_t(larger.width) * BytesPerPixel;
    // How many bytes away a pixel's neighbors are. A single row or column is its own neighbor.
    const size_t right = larger.width > 1 ? BytesPerPixel : 0, below = larger.height > 1 ? bytesPerRow : 0;
    uint8_t* average = &pixels[smaller.firstByte];
    for (int y = 0; y < smaller.height; y++) {
        const uint8_t* topLeft = &pixels[larger.firstByte + size_t(y) * 2 * bytesPerRow];
        for (int x = 0; x < smaller.width; x++) {
            for (size_t channel = 0; channel < BytesPerPixel; channel++) {
                const uint8_t* first = topLeft + channel;
                const int sum = first[0] + first[right] + first[below] + first[below + right];
                average[channel] = uint8_t((sum + 2) / 4); // rounded
            }
            topLeft += 2 * BytesPerPixel;
            average += BytesPerPixel;
        }
    }
}

void Premultiply(std::vector<uint8_t>& pixels) {
    for (size_t i = 0; i < pixels.size(); i += BytesPerPixel) {
        const int alpha = pixels[i + 3];
        for (size_t channel = 0; channel < 3; channel++)
            pixels[i + channel] = uint8_t((pixels[i + channel] * alpha + 127) / 255);
    }
}

// Returns the picture's pixels, followed by those of its mipmaps.
std::vector<uint8_t> Decode(const std::filesystem::path& file, Vector2 size) {
    std::vector<uint8_t> pixels = PngReader(file).TakePixels();
    Premultiply(pixels);
    const std::vector<Mipmap> mipmaps = MipmapsOf(size);
    pixels.resize(mipmaps.back().EndByte());
    for (size_t i = 1; i < mipmaps.size(); i++) Halve(mipmaps[i - 1], mipmaps[i], pixels);
    return pixels;
}

// Returns transparent pixels if the file couldn't be decoded.
std::vector<uint8_t> TakeDecoded(std::future<std::vector<uint8_t>>& decoding, size_t byteCount) {
    try {
        return decoding.get();
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        return std::vector<uint8_t>(byteCount);
    }
}

// Reads a number of four bytes, the highest one first.
uint32_t NumberAt(std::string_view bytes, size_t offset) {
    uint32_t value = 0;
    for (size_t i = offset; i < offset + 4; i++) value = value << 8 | uint8_t(bytes[i]);
    return value;
}

// The bundle has the start of each PNG file, with its size.
Vector2 SizeOf(const std::filesystem::path& file) {
    const auto start = Bundle::Find(file);
    const bool hasSize =
        start && start->starts_with("\x89PNG") && start->size() >= Bundle::PictureHeaderBytes;
    if (!hasSize) return PngReader(file).Size();
    constexpr size_t widthOffset = 16, heightOffset = 20;
    return {float(NumberAt(*start, widthOffset)), float(NumberAt(*start, heightOffset))};
}

unsigned NewTexture(std::span<const Mipmap> mipmaps) {
    unsigned handle;
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexStorage2D(GL_TEXTURE_2D, int(mipmaps.size()), GL_RGBA8, mipmaps[0].width, mipmaps[0].height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return handle;
}

// Uploads rows to the bound texture. They're counted across all mipmaps.
void UploadRows(int first, int end, std::span<const Mipmap> mipmaps, const std::vector<uint8_t>& pixels) {
    for (size_t level = 0; level < mipmaps.size(); level++) {
        const Mipmap& mipmap = mipmaps[level];
        // The range of those rows that belong to this mipmap, counted from its own first row.
        const int firstRow = std::max(first, mipmap.firstRow) - mipmap.firstRow;
        const int endRow = std::min(end, mipmap.EndRow()) - mipmap.firstRow;
        if (firstRow >= endRow) continue;
        const size_t firstByte = mipmap.firstByte + size_t(firstRow) * size_t(mipmap.width) * BytesPerPixel;
        glTexSubImage2D(GL_TEXTURE_2D, int(level), 0, firstRow, mipmap.width, endRow - firstRow, GL_RGBA,
                        GL_UNSIGNED_BYTE, &pixels[firstByte]);
    }
}

// A picture at a quarter of its width and height, copied from its mipmaps on the graphics card.
class SmallCopy : public Texture {
public:
    SmallCopy(unsigned picture, const std::vector<Mipmap>& mipmaps) {
        constexpr size_t firstLevel = 2; // each level halves the size
        size = {float(mipmaps[firstLevel].width), float(mipmaps[firstLevel].height)};
        handle = NewTexture(std::span(mipmaps).subspan(firstLevel)); // binds it for glCopyTexSubImage2D
        unsigned source;
        glGenFramebuffers(1, &source);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
        for (size_t level = firstLevel; level < mipmaps.size(); level++) {
            glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture,
                                   int(level));
            glCopyTexSubImage2D(GL_TEXTURE_2D, int(level - firstLevel), 0, 0, 0, 0, mipmaps[level].width,
                                mipmaps[level].height);
        }
        glDeleteFramebuffers(1, &source);
    }
};

// Shown in place of pictures that are still loading.
struct BlankTexture : RenderTexture {
    BlankTexture() : RenderTexture(1, 1) {}
};

} // namespace

constexpr size_t BytesPerFrame = 4 << 20; // how much the graphics card can take without a hitch
constexpr float SmallPicture = 256 * 256; // in pixels; loads immediately, so an icon appears with its button
constexpr float PixelsToKeep = 24 << 20;  // total for large pictures out of view
constexpr int FramesToSettle = 60;        // until a new scene has shown everything it needs
constexpr int SteppedFramesToAppear = 4;  // about as many as in normal use, when workers decode a picture

const StepHook Picture::updateAll(Step::Replies, &UpdateAll);

Picture::Picture(std::filesystem::path path) : Texture(SizeOf(path)), file(std::move(path)) {}

Picture::~Picture() {
    std::erase(loading, this);
    std::erase(loaded, this);
}

bool Picture::IsLarge() const { return size.x * size.y > SmallPicture; }

unsigned Picture::Handle() {
    lastRequestedFrame = Clock::FrameNumber();
    if (!IsLarge())
        Finish();
    else if (!HasStarted())
        StartLoading(Workers::Do([path = file, pictureSize = size] { return Decode(path, pictureSize); }));
    if (IsLoaded()) return handle;
    return smallCopy ? smallCopy->Handle() : Single<BlankTexture>().Handle();
}

void Picture::Finish() {
    // This counts as a request, or the picture could be freed before it's drawn.
    lastRequestedFrame = Clock::FrameNumber();
    if (IsLoaded()) return;
    // All workers may be busy. So unless they already have this picture, `wait` decodes it right here.
    if (!HasStarted()) StartLoading(std::async(std::launch::deferred, &Decode, file, size));
    if (decoding.valid()) decoding.wait();
    constexpr size_t allRows = std::numeric_limits<size_t>::max();
    UploadIfDecoded(allRows);
}

bool Picture::Prepare() {
    if (!SDL_GL_GetCurrentContext()) return true; // without a window, nobody will see it
    Handle();
    return IsLoaded();
}

void Picture::StartLoading(std::future<Pixels> decoded) {
    decoding = std::move(decoded);
    startFrame = Clock::FrameNumber();
    loading.push_back(this);
    if (!smallCopy) loaded.push_back(this); // a picture with a small copy is still in the list
}

// Uploads the next rows, if the picture has been decoded. LoadMore repeats this until all rows are uploaded.
void Picture::UploadIfDecoded(size_t maxRows) {
    const std::vector<Mipmap> mipmaps = MipmapsOf(size);
    const bool isFirstUpload = decoding.valid(); // TakeDecoded makes it invalid
    if (isFirstUpload) {
        if (!Workers::IsDone(decoding)) return;
        pixels = TakeDecoded(decoding, mipmaps.back().EndByte());
        handle = NewTexture(mipmaps);
    }

    glBindTexture(GL_TEXTURE_2D, handle);
    const int allRows = mipmaps.back().EndRow();
    const auto rowsLeft = size_t(allRows - uploadedRows);
    const int end = uploadedRows + int(std::min(rowsLeft, maxRows));
    UploadRows(uploadedRows, end, mipmaps, pixels);
    uploadedRows = end;
    if (uploadedRows == allRows) EndLoading();
}

void Picture::EndLoading() {
    pixels = Pixels(); // {} wouldn't free the memory
    std::erase(loading, this);
    smallCopy = nullptr;
    detail = 1; // the small copy's was lower
    MarkChanged();
}

void Picture::Free() {
    std::erase(loading, this);
    std::erase(loaded, this);
    glDeleteTextures(1, &handle);
    handle = 0;
    uploadedRows = 0;
    decoding = {};
    pixels = Pixels(); // {} wouldn't free the memory
    smallCopy = nullptr;
    detail = 1;
}

void Picture::Shrink() {
    smallCopy = std::make_unique<SmallCopy>(handle, MipmapsOf(size));
    detail = smallCopy->Size().x / size.x;
    // Without a handle, it loads again from the start when it's next shown.
    glDeleteTextures(1, &handle);
    handle = 0;
    uploadedRows = 0;
}

bool Picture::AreLoading() { return !loading.empty(); }

void Picture::FinishAll() {
    for (Picture* picture : std::vector(loading)) picture->Finish(); // a copy, since they leave the list
}

void Picture::UpdateAll() {
    LoadMore();
    FreeUnused();
    ShrinkLongUnseen();
}

// While the clock is stepped, pictures are decoded immediately. They still appear a few frames later, as in
// normal use, but always after the same number of frames, so that all runs match.
bool Picture::IsHeldBack() const {
    return Clock::IsStepped() && Clock::FrameNumber() < startFrame + SteppedFramesToAppear;
}

// Uploads as much of the loading pictures as the graphics card can take in a frame.
void Picture::LoadMore() {
    size_t bytesLeft = BytesPerFrame;
    for (Picture* picture : std::vector(loading)) { // a copy, since they leave the list once they're loaded
        // The pictures after this one have started even later.
        if (picture->IsHeldBack()) break;
        const auto bytesPerRow = size_t(picture->size.x) * BytesPerPixel;
        const int rowsBefore = picture->uploadedRows;
        const size_t maxRows = std::max<size_t>(bytesLeft / bytesPerRow, 1); // at least one, to make progress
        picture->UploadIfDecoded(maxRows);
        const size_t uploadedBytes = size_t(picture->uploadedRows - rowsBefore) * bytesPerRow;
        if (uploadedBytes >= bytesLeft) break;
        bytesLeft -= uploadedBytes;
    }
}

// The old scene's pictures are freed once the new scene has shown its own, or when another scene loads.
void Picture::FreeUnused() {
    // Subscribes on the first call.
    [[maybe_unused]] static const HandlerId listening = Scenes::SceneLoaded.Add([](const Scene&) {
        FreeOldScene(); // if the last scene was short, there are still pictures of the one before it
        sceneChangeFrame = Clock::FrameNumber();
    });
    const bool hasOldScene = sceneChangeFrame > 0;
    if (!hasOldScene || Clock::FrameNumber() < sceneChangeFrame + FramesToSettle) return;
    FreeOldScene();
    sceneChangeFrame = 0;
}

void Picture::FreeOldScene() {
    const size_t countBefore = loaded.size();
    for (Picture* picture : std::vector(loaded)) { // a copy, since they leave the list
        // Scenes change at the end of a frame, so that frame still showed the old one.
        const bool isFromOldScene = picture->lastRequestedFrame <= sceneChangeFrame;
        if (isFromOldScene) picture->Free();
    }
    const bool hasFreedAny = loaded.size() < countBefore;
    if (hasFreedAny) glFinish(); // until then, a software renderer keeps their memory
}

// A long list can show more pictures than fit in memory. Only the most recently seen ones are kept in full.
void Picture::ShrinkLongUnseen() {
    int64_t lastRequest = 0; // may be long ago: nothing is drawn while the window is minimized
    for (const Picture* picture : loaded) lastRequest = std::max(lastRequest, picture->lastRequestedFrame);

    std::vector<Picture*> unseen;
    for (Picture* picture : loaded) {
        // The pictures on the screen were last requested when the previous frame was drawn. A touch in this
        // frame may already have requested another one. So a difference of one frame doesn't count.
        const bool isUnseen = picture->lastRequestedFrame < lastRequest - 1;
        if (isUnseen && picture->IsLoaded() && picture->IsLarge()) unseen.push_back(picture);
    }
    std::ranges::sort(unseen, std::ranges::greater(), &Picture::lastRequestedFrame);
    float pixelCount = 0;
    for (Picture* picture : unseen) {
        pixelCount += picture->size.x * picture->size.y;
        if (pixelCount > PixelsToKeep) picture->Shrink();
    }
}
