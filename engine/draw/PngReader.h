// PngReader: reads a PNG file. Throws if that fails.
#pragma once

#include "engine/base/Vector.h"

#include <cstdint>
#include <filesystem>
#include <fmt/format.h>
#include <png.h>
#include <stdexcept>
#include <vector>

class PngReader {
public:
    explicit PngReader(std::filesystem::path path) : file(std::move(path)) {
        image.version = PNG_IMAGE_VERSION;
        if (!png_image_begin_read_from_file(&image, file.c_str())) Fail();
        image.format = PNG_FORMAT_RGBA;
    }
    ~PngReader() { png_image_free(&image); }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    Vector2 Size() const { return {float(image.width), float(image.height)}; }

    // Four bytes per pixel, top row first. The colors aren't premultiplied.
    std::vector<uint8_t> TakePixels() {
        std::vector<uint8_t> pixels(PNG_IMAGE_SIZE(image));
        if (!png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr)) Fail();
        return pixels;
    }

private:
    [[noreturn]] void Fail() {
        throw std::runtime_error(fmt::format("{} cannot be read: {}", file.string(), image.message));
    }

    const std::filesystem::path file;
    png_image image{};
};
