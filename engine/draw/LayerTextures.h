// LayerTextures: what the layers of pages are drawn into before they lie on their page. They are used again
// and again, and go when no page has needed them for a while.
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
        int unusedPages = 0; // one after another
    };
    // At least so large, until its user gives back all that it has taken.
    const One& Take(Vector2 size, const PaintedPage& user);
    void GiveBack(const PaintedPage& user);

private:
    std::vector<One> all;
};
