#include "engine/draw/LayerTextures.h"

bool LayerTextures::Entry::Suits(Vector2 size) const {
    const Vector2 own = texture->Size();
    const bool isLargeEnough = own.x >= size.x && own.y >= size.y;
    const bool wastesMemory = own.x * own.y > size.x * size.y * 4;
    return isLargeEnough && !wastesMemory;
}

const LayerTextures::Entry& LayerTextures::Reserve(Vector2 size, const PaintedPage& user) {
    for (Entry& entry : entries) {
        if (entry.user || !entry.Suits(size)) continue;
        entry.user = &user;
        return entry;
    }
    // Slightly larger, so a layer that moves or grows can get the same texture in the next frame.
    auto enlarged = [](float length) { return (int(length) / 64 + 1) * 64; };
    auto texture = std::make_unique<RenderTexture>(enlarged(size.x), enlarged(size.y));
    const Target target = texture->AsTarget();
    return entries.emplace_back(std::move(texture), target, &user);
}

// Keeps the page's textures for other pages and for the next frame, which usually needs the same ones again.
void LayerTextures::Release(const PaintedPage& user) {
    for (Entry& entry : entries) {
        if (entry.user == &user) {
            entry.user = nullptr;
            entry.unusedPages = 0;
        } else if (!entry.user) {
            entry.unusedPages++;
        }
    }
    static constexpr int MaxUnusedPages = 30; // a few frames, since each can have several pages
    std::erase_if(entries, [](const Entry& entry) { return entry.unusedPages > MaxUnusedPages; });
}
