// BookPageRenderTextureManager: makes the pages of a book and shows those of one spread on the sheets of
// paper that lie open. While a leaf turns, it bears the pages of a second spread.
#pragma once

#include "app/books/BookPagePairObjects.h"
#include "app/curriculum/BookContentsSO.h"
#include "engine/scene/ObjectTemplate.h"

class BookPageRenderTextureManager : public Script {
public:
    const std::vector<BookPagePairObjects>& BuildBook(const BookContentsSO& book);

    // Makes the paper anew if the screen has changed. The spreads are to be set up again.
    void FitScreen();

    // An index without a spread changes nothing.
    void SetupStaticPages(int index);
    void SetupAnimationPages(int index);
    void ClearScratchCards();
    bool IsPictureFree(int index) const { return pagePairs.at(size_t(index)).ScratchCard->Covered() == 0; }
    void LetRub(int index); // only its picture can be rubbed free; -1: none

    // The two pages that lie open, for a book that is being opened or closed.
    std::shared_ptr<Texture> LeftPage() const { return renderTextures[0]; }
    std::shared_ptr<Texture> RightPage() const { return renderTextures[1]; }

    void Fields(Archive& archive) override;

private:
    void Created() override;
    Ref<Document> BuildDocument(const Asset<LayoutTemplate>& layout);
    void FitScreen(PanelSettings& page) const;
    void BuildScratchCard(BookPagePairObjects& pair, int index);
    void Cover(const BookPagePairObjects& pair); // its picture
    static void ShowIn(const Ref<Document>& page, std::shared_ptr<RenderTexture> texture);
    void UpdateScratchOffLocation(Rect scratchOffRect, Rect canvasRect);
    bool IsSpread(int index) const { return index >= 0 && index < int(pagePairs.size()); }

    Ref<Camera> camera;
    std::vector<Ref<SpriteRenderer>> renderers; // of the open pages, left and right, then of those that turn
    Asset<LayoutTemplate> pageBaseText, pageBaseScratchOff;
    Asset<ObjectTemplate> scratchCardTemplate;
    std::vector<std::shared_ptr<RenderTexture>> renderTextures; // one for each renderer
    std::vector<BookPagePairObjects> pagePairs;
    bool hasCovers = true;
};
