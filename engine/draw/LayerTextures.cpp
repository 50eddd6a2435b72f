#include "engine/draw/LayerTextures.h"

const LayerTextures::One& LayerTextures::Take(Vector2 size, const PaintedPage& user) {
    for (One& one : all) {
        const Vector2 has = one.texture->Size();
        if (one.user || has.x < size.x || has.y < size.y || has.x * has.y > size.x * size.y * 4) continue;
        one.user = &user;
        return one;
    }
    // Slightly larger, so a layer that moves or grows can get the same texture in the next frame.
    auto side = [](float length) { return (int(length) / 64 + 1) * 64; };
    auto made = std::make_unique<RenderTexture>(side(size.x), side(size.y));
    const Target whole = made->AsTarget();
    return all.emplace_back(std::move(made), whole, &user);
}

// A frame draws several pages, and most will need the same textures again in the next frame.
void LayerTextures::GiveBack(const PaintedPage& user) {
    std::erase_if(all, [&](One& one) {
        if (one.user == &user) {
            one.user = nullptr;
            one.unusedPages = 0;
        } else if (!one.user) {
            one.unusedPages++;
        }
        return one.unusedPages > 30;
    });
}
