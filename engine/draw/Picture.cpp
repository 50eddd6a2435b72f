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

namespace {

// A picture is followed by smaller copies, each half the size of the previous one. When a picture is shown
// small, the graphics card reads the copy that fits.
struct Copy {
    int width, height;
    int firstRow; // counted across all copies, starting at the picture's first row
    size_t firstByte;

    int EndRow() const { return firstRow + height; }
    size_t EndByte() const { return firstByte + size_t(width) * size_t(height) * 4; }
};

std::vector<Copy> CopiesOf(Vector2 size) {
    std::vector<Copy> all{{int(size.x), int(size.y), 0, 0}};
    while (all.back().width > 1 || all.back().height > 1) {
        const Copy& last = all.back();
        all.push_back(
            {std::max(last.width / 2, 1), std::max(last.height / 2, 1), last.EndRow(), last.EndByte()});
    }
    return all;
}

std::vector<uint8_t> WithCopies(std::vector<uint8_t> pixels, Vector2 size) {
    const std::vector<Copy> copies = CopiesOf(size);
    pixels.resize(copies.back().EndByte());
    for (size_t i = 1; i < copies.size(); ++i) {
        const Copy &from = copies[i - 1], &to = copies[i];
        const size_t right = from.width > 1 ? 4 : 0, below = from.height > 1 ? size_t(from.width) * 4 : 0;
        uint8_t* next = &pixels[to.firstByte];
        for (int y = 0; y < to.height; ++y) {
            const uint8_t* four = &pixels[from.firstByte + size_t(y) * 2 * size_t(from.width) * 4];
            for (int x = 0; x < to.width; ++x, four += 8)
                for (size_t channel = 0; channel < 4; ++channel) {
                    const uint8_t* first = four + channel;
                    *next++ =
                        uint8_t((first[0] + first[right] + first[below] + first[below + right] + 2) / 4);
                }
        }
    }
    return pixels;
}

Vector2 SizeOf(const std::filesystem::path& file) {
    const auto beginning = Bundle::Find(file);
    if (!beginning || !beginning->starts_with("\x89PNG") || beginning->size() < Bundle::PictureBytes)
        return PngReader(file).Size();
    const auto number = [&](size_t at) {
        uint32_t value = 0;
        for (size_t i = at; i < at + 4; ++i) value = value << 8 | uint8_t((*beginning)[i]);
        return float(value);
    };
    return {number(16), number(20)};
}

std::vector<uint8_t> Decode(const std::filesystem::path& file, Vector2 size) {
    std::vector<uint8_t> pixels = PngReader(file).Pixels();
    for (size_t i = 0; i < pixels.size(); i += 4)
        for (size_t channel = 0; channel < 3; channel++)
            pixels[i + channel] = uint8_t((pixels[i + channel] * pixels[i + 3] + 127) / 255);
    return WithCopies(std::move(pixels), size);
}

unsigned NewTexture(const Copy* first, const Copy* end) {
    unsigned handle;
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexStorage2D(GL_TEXTURE_2D, int(end - first), GL_RGBA8, first->width, first->height);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return handle;
}

// Shown in place of pictures that are still loading.
struct Nothing : RenderTexture {
    Nothing() : RenderTexture(1, 1) {}
};

} // namespace

constexpr size_t BytesPerFrame = 4 << 20; // how much the graphics card can take without a hitch
constexpr float SmallPicture = 256 * 256; // in pixels; loads immediately, so an icon appears with its button
constexpr float PixelsToKeep = 24 << 20;  // total for large pictures out of view
constexpr int FramesToSettle = 60;        // until a new scene has shown everything it needs
constexpr int SteppedFramesToDecode = 4;  // about as many as workers need when there's a window

const StepHook Picture::loadMore(Step::Replies, &LoadMore);

Picture::Picture(std::filesystem::path path) : Texture(SizeOf(path)), file(std::move(path)) {}

Picture::~Picture() {
    std::erase(loading, this);
    std::erase(loaded, this);
}

unsigned Picture::Handle() {
    lastShown = Clock::FrameNumber();
    if (size.x * size.y <= SmallPicture)
        Finish();
    else if (!HasBegun())
        Begin(Workers::Do([path = file, pictureSize = size] { return Decode(path, pictureSize); }));
    return IsThere() ? handle : small ? small->Handle() : Single<Nothing>().Handle();
}

void Picture::Finish() {
    lastShown = Clock::FrameNumber();
    if (IsThere()) return;
    if (!HasBegun()) Begin(std::async(std::launch::deferred, &Decode, file, size)); // all workers may be busy
    if (decoding.valid()) decoding.wait();
    Take(std::numeric_limits<int>::max());
}

bool Picture::Prepare() {
    if (!SDL_GL_GetCurrentContext()) return true; // nobody will see it
    Handle();
    return IsThere();
}

void Picture::Begin(std::future<Pixels> decoded) {
    decoding = std::move(decoded);
    begun = Clock::FrameNumber();
    loading.push_back(this);
    if (!small) loaded.push_back(this);
}

void Picture::Take(size_t maxRows) {
    const std::vector<Copy> copies = CopiesOf(size);
    if (decoding.valid()) {
        if (!Workers::IsDone(decoding)) return;
        try {
            pixels = decoding.get();
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
            pixels.resize(copies.back().EndByte()); // transparent
        }
        handle = NewTexture(&copies.front(), &copies.back() + 1);
    }
    glBindTexture(GL_TEXTURE_2D, handle);
    const int end = int(std::min(size_t(rows) + maxRows, size_t(copies.back().EndRow())));
    for (size_t i = 0; i < copies.size(); ++i) {
        const Copy& copy = copies[i];
        const int count = std::min(end, copy.EndRow()) - std::max(rows, copy.firstRow);
        if (count <= 0) continue;
        const int row = std::max(rows, copy.firstRow) - copy.firstRow;
        glTexSubImage2D(GL_TEXTURE_2D, int(i), 0, row, copy.width, count, GL_RGBA, GL_UNSIGNED_BYTE,
                        &pixels[copy.firstByte + size_t(row) * size_t(copy.width) * 4]);
    }
    rows = end;
    if (rows < copies.back().EndRow()) return;
    pixels = Pixels(); // {} wouldn't free the memory
    std::erase(loading, this);
    small = nullptr;
    detail = 1;
    Change();
}

void Picture::Free() {
    std::erase(loading, this);
    std::erase(loaded, this);
    glDeleteTextures(1, &handle);
    handle = 0;
    rows = 0;
    decoding = {};
    pixels = Pixels(); // {} wouldn't free the memory
    small = nullptr;
    detail = 1;
}

void Picture::Shrink() {
    class SmallCopies : public Texture {
    public:
        SmallCopies(unsigned picture, const std::vector<Copy>& copies) {
            static constexpr size_t first = 2; // a quarter of the width and height
            size = {float(copies[first].width), float(copies[first].height)};
            handle = NewTexture(&copies[first], &copies.back() + 1);
            unsigned source;
            glGenFramebuffers(1, &source);
            glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
            for (size_t i = first; i < copies.size(); ++i) {
                glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, picture,
                                       int(i));
                glCopyTexSubImage2D(GL_TEXTURE_2D, int(i - first), 0, 0, 0, 0, copies[i].width,
                                    copies[i].height);
            }
            glDeleteFramebuffers(1, &source);
        }
    };
    small = std::make_unique<SmallCopies>(handle, CopiesOf(size));
    detail = small->Size().x / size.x;
    glDeleteTextures(1, &handle);
    handle = 0;
    rows = 0;
}

bool Picture::AreLoading() { return !loading.empty(); }

void Picture::FinishAll() {
    for (Picture* picture : std::vector(loading)) picture->Finish();
}

void Picture::LoadMore() {
    size_t bytes = BytesPerFrame;
    for (Picture* picture : std::vector(loading)) {
        if (Clock::IsStepped() && Clock::FrameNumber() < picture->begun + SteppedFramesToDecode) break;
        const auto bytesPerRow = size_t(picture->size.x) * 4;
        const int before = picture->rows;
        picture->Take(std::max<size_t>(bytes / bytesPerRow, 1));
        const size_t taken = size_t(picture->rows - before) * bytesPerRow;
        if (taken >= bytes) break;
        bytes -= taken;
    }
    FreeUnused();
    ShrinkFarAway();
}

// The old scene's pictures are freed once the new scene has shown its own, or when another scene loads.
void Picture::FreeUnused() {
    static int64_t sceneCame = 0;
    static constexpr auto freeOlder = [] {
        const size_t before = loaded.size();
        for (Picture* picture : std::vector(loaded))
            if (picture->lastShown <= sceneCame) picture->Free(); // scenes change at the end of a frame
        if (loaded.size() < before) glFinish(); // a software renderer keeps them until then
    };
    [[maybe_unused]] static const HandlerId listening = Scenes::SceneLoaded.Add([](const Scene&) {
        freeOlder();
        sceneCame = Clock::FrameNumber();
    });
    if (sceneCame == 0 || Clock::FrameNumber() < sceneCame + FramesToSettle) return;
    freeOlder();
    sceneCame = 0;
}

// A long list can show more pictures than fit in memory. Only the most recently seen ones are kept in full.
void Picture::ShrinkFarAway() {
    int64_t lastDrawn = 0; // nothing is drawn while the window is minimized
    for (const Picture* picture : loaded) lastDrawn = std::max(lastDrawn, picture->lastShown);
    std::vector<Picture*> unseen;
    std::ranges::copy_if(loaded, std::back_inserter(unseen), [&](const Picture* picture) {
        return picture->IsThere() && picture->lastShown < lastDrawn - 1 &&
               picture->size.x * picture->size.y > SmallPicture;
    });
    std::ranges::sort(unseen, std::ranges::greater(), &Picture::lastShown);
    float pixels = 0;
    for (Picture* picture : unseen)
        if ((pixels += picture->size.x * picture->size.y) > PixelsToKeep) picture->Shrink();
}
