// LayerTextures: the textures that a page's layers are drawn into before they're drawn on the page. They're
// reused, and freed after going unused for a while.
#pragma once

#include "engine/draw/Texture.h"

#include <memory>
#include <vector>

class PaintedPage;

class LayerTextures {
public:
    struct Entry {
        std::unique_ptr<RenderTexture> texture;
        Target target;
        const PaintedPage* user = nullptr; // null if it's free
        int unusedPages = 0;               // how many pages have been finished since its last use

        bool Suits(Vector2 size) const; // large enough, without wasting much memory
    };
    // Returns a texture of at least this size, reserved for `user` until Release. The next call may move the
    // entry, but not its texture.
    const Entry& Reserve(Vector2 size, const PaintedPage& user);
    void Release(const PaintedPage& user); // all of that page's textures

private:
    std::vector<Entry> entries;
};
