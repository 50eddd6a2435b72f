// Colours on the graphics card, top row first, multiplied by their alpha.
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
    virtual unsigned Handle() { return handle; }
    virtual void Finish() {}                // has its contents there at once, for code that copies them
    virtual bool Prepare() { return true; } // begins to load it, and tells whether it is there
    // How many of its pixels are there along each side: all, or fewer while a large picture comes back.
    float Detail() const { return detail; }
    // A number that only this texture has ever had, and only for what it shows now.
    uint64_t Contents() const { return contents; }

protected:
    explicit Texture(Vector2 sizeInPixels = {}) : size(sizeInPixels) {}
    void Change() { contents = ++lastContents; }

    Vector2 size;
    unsigned handle = 0;
    float detail = 1;

private:
    static inline uint64_t lastContents = 0;
    uint64_t contents = ++lastContents;
};

// The surface into which a painter or a camera draws.
struct Target {
    unsigned framebuffer = 0; // 0: the window itself
    int width = 0, height = 0;

    bool operator==(const Target&) const = default;
    void Fill(Color color) const;
    void Save(const std::filesystem::path& pngFile) const;
};

// A texture that is drawn by code. Its contents stay until they are drawn over.
class RenderTexture : public Texture {
public:
    enum class Format { Color, ColorAndDepth, Mask }; // a mask has one channel of 8 bits

    RenderTexture(int width, int height, Format format = Format::Color);
    ~RenderTexture() override;

    // To draw into at once. Whoever shows it sees that it has changed.
    Target AsTarget() {
        Finish();
        Change();
        painted = 0;
        return {framebuffer, int(size.x), int(size.y)};
    }
    // Has its contents drawn in this frame, before anything that shows them. Several draw over one another.
    // A texture whose contents stay as they are isn't drawn again.
    void Paint(Painter& painter, std::function<void(const Target&)> draw);
    static void FinishAll(); // called by Display
    unsigned Handle() override;
    void Finish() override;

    // Replaces its contents by pixels of four bytes each, top row first.
    void Write(const std::vector<uint8_t>& pixels);

private:
    unsigned framebuffer = 0, depth = 0;
    Painter* painter = nullptr;
    std::vector<std::function<void(const Target&)>> draws; // that were handed to Paint in this frame
    uint64_t painted = 0;
    static inline std::vector<RenderTexture*> unfinished;
};

// A rectangle of a texture.
struct Sprite {
    std::shared_ptr<Texture> texture;
    Rect area; // in pixels, from the top left
    float pixelsPerUnit = 100;

    Sprite() = default;
    Sprite(std::shared_ptr<Texture> whole)
        : texture(std::move(whole)), area{0, 0, texture ? texture->Size().x : 0,
                                          texture ? texture->Size().y : 0} {}
    Sprite(std::shared_ptr<Texture> sheet, Rect part) : texture(std::move(sheet)), area(part) {}

    // Around the origin: as large as it is, or as asked, where that isn't 0.
    Rect Bounds(Vector2 wanted = {}) const {
        Vector2 own = area.Size() / pixelsPerUnit;
        if (wanted.x > 0) own.x = wanted.x;
        if (wanted.y > 0) own.y = wanted.y;
        return {-own.x / 2, -own.y / 2, own.x, own.y};
    }
    bool Prepare() const { return !texture || texture->Prepare(); }
    // What is on show stays until the next one is there.
    void ChangeTo(const Sprite& next) {
        if (*this != next && (!texture || next.Prepare())) *this = next;
    }
    explicit operator bool() const { return bool(texture); }
    bool operator==(const Sprite&) const = default;
};
