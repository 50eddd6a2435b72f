// An image on the graphics card, top row first, with premultiplied colors.
#pragma once

#include "engine/base/Vector.h"

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <vector>

class Painter;

class Texture {
public:
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    virtual ~Texture();

    Vector2 Size() const { return size; } // in pixels
    // The texture's number on the graphics card, for showing it in this frame. If it has yet to be drawn or
    // loaded, this draws it or starts loading it.
    virtual unsigned Handle() { return handle; }
    // Does the same as Handle, for code that doesn't need the number.
    void Request() { Handle(); }
    virtual void Finish() {}                // loads its contents immediately, for code that copies them
    virtual bool Prepare() { return true; } // starts loading it and returns whether it's ready
    // How much of its full width and height is loaded: 1, or less while a large picture is reloading.
    float Detail() const { return detail; }
    // A number that's unique to this texture and its current contents.
    uint64_t ContentsId() const { return contentsId; }

protected:
    explicit Texture(Vector2 sizeInPixels = {}) : size(sizeInPixels) { MarkChanged(); }
    void MarkChanged() { // call this when the contents change
        lastContentsId++;
        contentsId = lastContentsId;
    }

    Vector2 size;
    unsigned handle = 0;
    float detail = 1;

private:
    static inline uint64_t lastContentsId = 0; // the last one given to any texture
    uint64_t contentsId;
};

// The surface that a painter or a camera draws into.
struct Target {
    unsigned framebuffer = 0; // 0 is the window itself
    int width = 0, height = 0;

    bool operator==(const Target&) const = default;
    void Fill(Color color) const;
    void Save(const std::filesystem::path& pngFile) const;
};

// A texture drawn by code. Its contents stay until code changes them.
class RenderTexture : public Texture {
public:
    enum class Format { Color, ColorAndDepth, Mask }; // a mask has a single 8-bit channel

    RenderTexture(int width, int height, Format format = Format::Color);
    ~RenderTexture() override;

    // For drawing into it immediately. Everything that shows the texture notices the change.
    Target AsTarget() {
        Finish();
        MarkChanged();
        lastDigest = 0;
        return {framebuffer, int(size.x), int(size.y)};
    }
    // Replaces its contents later in this frame, before anything shows them. Further calls until then draw on
    // top. `draw` has to use this painter. Contents that haven't changed aren't redrawn.
    void Paint(Painter& painter, std::function<void(const Target&)> draw);
    static void FinishAll(); // called by Display
    unsigned Handle() override;
    void Finish() override;

    // Replaces its contents with pixels of four bytes each, top row first.
    void Write(const std::vector<uint8_t>& pixels);

private:
    unsigned framebuffer = 0, depth = 0;
    Painter* painter = nullptr;
    std::vector<std::function<void(const Target&)>> draws; // passed to Paint in this frame
    uint64_t lastDigest = 0; // of the contents, from Painter::Repaint; 0 if they came another way
    static inline std::vector<RenderTexture*> unfinished;
};

// A rectangular part of a texture.
struct Sprite {
    std::shared_ptr<Texture> texture;
    Rect area; // in pixels, from the top left
    float pixelsPerUnit = 100;

    Sprite() = default;
    Sprite(std::shared_ptr<Texture> whole) : texture(std::move(whole)) {
        if (texture) area = {0, 0, texture->Size().x, texture->Size().y};
    }
    Sprite(std::shared_ptr<Texture> sheet, Rect part) : texture(std::move(sheet)), area(part) {}

    // Centered on the origin, at its own size except where `wanted` isn't 0.
    Rect Bounds(Vector2 wanted = {}) const {
        Vector2 size = area.Size() / pixelsPerUnit;
        if (wanted.x > 0) size.x = wanted.x;
        if (wanted.y > 0) size.y = wanted.y;
        return {-size.x / 2, -size.y / 2, size.x, size.y};
    }
    bool Prepare() const { return !texture || texture->Prepare(); }
    // Keeps the current texture until the next one has loaded.
    void ChangeWhenLoaded(const Sprite& next) {
        if (*this == next) return;
        if (!texture || next.Prepare()) *this = next;
    }
    explicit operator bool() const { return bool(texture); }
    bool operator==(const Sprite&) const = default;
};
