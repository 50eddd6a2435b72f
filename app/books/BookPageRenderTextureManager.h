// BookPageRenderTextureManager: creates a book's pages, and shows one spread on the open sheets of paper.
// While a page is turning, it also shows a second spread.
#pragma once

#include "app/books/BookPagePairObjects.h"
#include "app/curriculum/BookContentsSO.h"
#include "engine/scene/ObjectTemplate.h"

class BookPageRenderTextureManager : public Script {
public:
    const std::vector<BookPagePairObjects>& BuildBook(const BookContentsSO& book);

    // Creates new paper if the screen has changed. Set up the spreads again afterwards.
    void FitScreen();

    // These two do nothing if there is no spread at that index.
    void SetupStaticPages(int index);    // shows only this spread, on the open pages
    void SetupAnimationPages(int index); // also shows this spread, on the turning sheets

    void ClearScratchCards(); // uncovers all pictures
    // Throws std::out_of_range if there is no spread at that index.
    bool IsPictureUncovered(int index) const {
        return pagePairs.at(size_t(index)).ScratchCard->CoveredShare() == 0;
    }
    void EnableScratching(int index); // only on this spread's picture
    void DisableScratching();

    // The two open pages, for when the book opens or closes.
    std::shared_ptr<Texture> LeftPage() const { return renderTextures[OpenLeft]; }
    std::shared_ptr<Texture> RightPage() const { return renderTextures[OpenRight]; }

    void Fields(Archive& archive) override;

private:
    void Created() override;
    Ref<Document> BuildDocument(const Asset<LayoutTemplate>& layout);
    void BuildScratchCard(BookPagePairObjects& pair, int index);
    void CreateRenderTextures();
    void FitPage(PanelSettings& page) const;
    void DrawScratchCover(const BookPagePairObjects& pair);
    // Without a texture, the page is hidden.
    static void SetTexture(const Ref<Document>& page, std::shared_ptr<RenderTexture> texture);
    void UpdateScratchOffLocation(Rect scratchOffRect, Rect canvasRect);
    bool IsSpread(int index) const { return index >= 0 && index < int(pagePairs.size()); }

    // The order of the renderers and their textures.
    static constexpr size_t OpenLeft = 0, OpenRight = 1, TurningLeft = 2, TurningRight = 3;

    Ref<Camera> camera;
    std::vector<Ref<SpriteRenderer>> renderers;
    Asset<LayoutTemplate> pageBaseText, pageBaseScratchOff;
    Asset<ObjectTemplate> scratchCardTemplate;
    std::vector<std::shared_ptr<RenderTexture>> renderTextures; // one for each renderer
    std::vector<BookPagePairObjects> pagePairs;
    bool hasScratchCovers = true;
};
