#include "engine/draw/Texture.h"
#include "engine/base/Event.h"
#include "engine/draw/Painter.h"

#include <GLES3/gl3.h>
#include <SDL2/SDL_video.h>
#include <fmt/format.h>
#include <png.h>
#include <stdexcept>
#include <utility>
#include <vector>

Texture::~Texture() {
    if (SDL_GL_GetCurrentContext()) glDeleteTextures(1, &handle);
}

RenderTexture::RenderTexture(int width, int height, Format format)
    : Texture({float(std::max(width, 1)), float(std::max(height, 1))}) {
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexStorage2D(GL_TEXTURE_2D, 1, format == Format::Mask ? GL_R8 : GL_RGBA8, int(size.x), int(size.y));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);

    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    if (format == Format::ColorAndDepth) {
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT24, int(size.x), int(size.y));
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
    AsTarget().Fill(Color::Clear());
}

RenderTexture::~RenderTexture() {
    std::erase(unfinished, this);
    if (!SDL_GL_GetCurrentContext()) return;
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &depth);
}

void RenderTexture::Paint(Painter& with, std::function<void(const Target&)> draw) {
    if (draws.empty()) unfinished.push_back(this);
    painter = &with;
    draws.push_back(std::move(draw));
}

void RenderTexture::FinishAll() {
    while (!unfinished.empty()) unfinished.back()->Finish();
}

void RenderTexture::Finish() {
    if (draws.empty()) return;
    std::erase(unfinished, this);
    const Target target{framebuffer, int(size.x), int(size.y)};
    // `draws` is emptied first, or a texture that's drawn into itself would call Finish again without end.
    const auto currentDraws = std::exchange(draws, {});
    const bool hasChanged = painter->Repaint(target, Color::Clear(), lastDigest, [&] {
        for (const auto& draw : currentDraws) Guarded([&] { draw(target); });
    });
    if (hasChanged) MarkChanged();
}

unsigned RenderTexture::Handle() {
    Finish();
    return handle;
}

void RenderTexture::Write(const std::vector<uint8_t>& pixels) {
    MarkChanged();
    lastDigest = 0;
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, int(size.x), int(size.y), GL_RGBA, GL_UNSIGNED_BYTE,
                    pixels.data());
}

void Target::Fill(Color color) const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void Target::Save(const std::filesystem::path& pngFile) const {
    std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());

    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGBA;
    // A texture's pixels start with its top row, but the window's with its bottom row. A negative stride
    // makes the file start with the top row, too.
    const bool isWindow = framebuffer == 0;
    const int rowStride = isWindow ? -width * 4 : width * 4;
    if (!png_image_write_to_file(&image, pngFile.c_str(), 0, pixels.data(), rowStride, nullptr))
        throw std::runtime_error(fmt::format("{} cannot be written: {}", pngFile.string(), image.message));
}
