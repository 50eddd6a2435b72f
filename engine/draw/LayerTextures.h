// LayerTextures: the textures that a page's layers are drawn into before they're drawn on the page. They're
// reused, and freed after going unused for a while.
#pragma once

#include "engine/draw/Texture.h"

#include <memory>
#include <vector>

class PaintedPage;

class LayerTextures {
public:
    struct One {
        std::unique_ptr<RenderTexture> texture;
        Target target;
        const PaintedPage* user = nullptr;
        int unusedPages = 0; // how many in a row
    };
    // Returns a texture of at least this size, reserved for `user` until GiveBack.
    const One& Take(Vector2 size, const PaintedPage& user);
    void GiveBack(const PaintedPage& user);

private:
    std::vector<One> all;
};
