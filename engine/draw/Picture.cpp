#include "engine/draw/Picture.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/base/Workers.h"
#include "engine/scene/Scenes.h"

#include <GLES3/gl3.h>
#include <png.h>

#include <bit>

namespace {

// A PNG file that is being read.
class Reader {
public:
    explicit Reader(const std::filesystem::path& path) : file(path) {
        image.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_file(&image, file.c_str())) Fail();
        image.format = PNG_FORMAT_RGBA;
    }
    ~Reader() { png_image_free(&image); }
    Reader(const Reader&) = delete;
    Reader& operator=(const Reader&) = delete;

    Vector2 Size() const { return {float(image.width), float(image.height)}; }

    std::vector<uint8_t> Pixels() {
        std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
        if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) Fail();
        for (size_t i = 0; i < pixels.size(); i += 4)
            for (size_t channel = 0; channel < 3; channel++)
                pixels[i + channel] = uint8_t((pixels[i + channel] * pixels[i + 3] + 127) / 255);
        return pixels;
    }

private:
    [[noreturn]] void Fail() {
        throw std::runtime_error(fmt::format("{} cannot be read: {}", file.string(), image.message));
    }

    const std::filesystem::path& file;
    png_image image{};
};

} // namespace

constexpr size_t BytesPerFrame = 4 << 20; // that the graphics card takes without a pause
constexpr int FramesToSettle = 60;        // after which a new scene has shown what it needs

// What stands in for pictures that are on their way.
static unsigned Nothing() {
    static RenderTexture clear(1, 1);
    return clear.Handle();
}

const StepHook Picture::loadMore(Step::Input, &LoadMore, 1);

Picture::Picture(std::filesystem::path path) : Texture(Reader(path).Size()), file(std::move(path)) {}

Picture::~Picture() {
    std::erase(loading, this);
    std::erase(loaded, this);
}

unsigned Picture::Handle() {
    lastShown = Clock::FrameNumber();
    if (!handle && !decoding.valid()) Begin();
    return rows == int(size.y) ? handle : Nothing();
}

void Picture::Begin() {
    loaded.push_back(this);
    auto decode = [path = file] { return Reader(path).Pixels(); };
    const bool isSmall = size.x * size.y <= 256 * 256; // an icon comes with its button
    if (isSmall || Clock::IsStepped()) {
        std::packaged_task<Pixels()> now(decode);
        decoding = now.get_future();
        now();
        return Take(size_t(size.y));
    }
    decoding = Workers::Do(decode);
    loading.push_back(this);
}

void Picture::MakeTexture() {
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    const int levels = std::bit_width(unsigned(std::max(size.x, size.y)));
    glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, int(size.x), int(size.y));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void Picture::Take(size_t mostRows) {
    if (decoding.valid()) {
        if (!Workers::IsDone(decoding)) return;
        try {
            pixels = decoding.get();
        } catch (const std::exception& error) {
            Log::Error("{}", error.what());
            pixels.resize(size_t(size.x) * size_t(size.y) * 4); // clear
        }
        MakeTexture();
    }
    const int count = int(std::min(mostRows, size_t(size.y) - size_t(rows)));
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows, int(size.x), count, GL_RGBA, GL_UNSIGNED_BYTE,
                    &pixels[size_t(rows) * size_t(size.x) * 4]);
    rows += count;
    if (rows < int(size.y)) return;
    glGenerateMipmap(GL_TEXTURE_2D);
    pixels = {};
    Change();
}

void Picture::Free() {
    std::erase(loading, this);
    std::erase(loaded, this);
    glDeleteTextures(1, &handle);
    handle = 0;
    rows = 0;
    decoding = {};
    pixels = {};
}

bool Picture::AreLoading() { return !loading.empty(); }

void Picture::LoadMore() {
    size_t bytes = BytesPerFrame;
    for (Picture* picture : std::vector(loading)) {
        const auto bytesPerRow = size_t(picture->size.x) * 4;
        const int before = picture->rows;
        picture->Take(std::max<size_t>(bytes / bytesPerRow, 1));
        if (picture->rows == int(picture->size.y)) std::erase(loading, picture);
        const size_t taken = size_t(picture->rows - before) * bytesPerRow;
        if (taken >= bytes) break;
        bytes -= taken;
    }
    FreeUnused();
}

// The old scene's pictures go once the new one has shown its own.
void Picture::FreeUnused() {
    static int64_t sceneCame = 0;
    [[maybe_unused]] static const HandlerId listening =
        Scenes::SceneLoaded.Add([](const Scene&) { sceneCame = Clock::FrameNumber(); });
    if (sceneCame == 0 || Clock::FrameNumber() < sceneCame + FramesToSettle) return;
    for (Picture* picture : std::vector(loaded))
        if (picture->lastShown < sceneCame) picture->Free();
    sceneCame = 0;
}
