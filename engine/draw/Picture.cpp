#include "engine/draw/Picture.h"
#include "engine/base/Log.h"

#include <GLES3/gl3.h>
#include <png.h>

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

Picture::Picture(std::filesystem::path path) : Texture(Reader(path).Size()), file(std::move(path)) {}

unsigned Picture::Handle() {
    if (handle) return handle;
    std::vector<uint8_t> pixels;
    try {
        pixels = Reader(file).Pixels();
    } catch (const std::exception& error) {
        Log::Error("{}", error.what());
        pixels.resize(size_t(size.x) * size_t(size.y) * 4); // clear
    }
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, int(size.x), int(size.y), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return handle;
}
