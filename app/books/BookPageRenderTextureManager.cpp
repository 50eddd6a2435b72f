#include "app/books/BookPageRenderTextureManager.h"

#include "app/books/ScratchOffProgressListener.h"
#include "app/qvui/DeviceOrientationUtility.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/BookEvents.h"
#include "engine/device/Screen.h"
#include "engine/ui/InlineStyle.h"

COMPONENT(BookPageRenderTextureManager)

static constexpr float TabletPageWidth = 448, PhonePageHeight = 414; // in points

void BookPageRenderTextureManager::Fields(Archive& archive) {
    EACH_FIELD(archive, camera, renderers, pageBaseText, pageBaseScratchOff, scratchCardTemplate);
}

void BookPageRenderTextureManager::Created() {
    BookEvents::ScratchOffPositionUpdated.Add(
        *this, [this](Rect picture, Rect page) { UpdateScratchOffLocation(picture, page); });
}

// --- Building ---

const std::vector<BookPagePairObjects>& BookPageRenderTextureManager::BuildBook(const BookContentsSO& book) {
    for (int i = 0; i < int(book.pagePairs.size()); ++i) {
        BookPagePairObjects pair{.DocumentLeft = BuildDocument(pageBaseText),
                                 .DocumentRight = BuildDocument(pageBaseScratchOff)};
        BuildScratchCard(pair, i);
        pagePairs.push_back(pair);
    }
    FitScreen();
    return pagePairs;
}

void BookPageRenderTextureManager::FitScreen() {
    const Vector2 screen = camera->PixelSize();
    renderTextures.clear();
    for (auto& renderer : renderers) {
        auto texture = std::make_shared<RenderTexture>(int(screen.x) / 2, int(screen.y));
        renderer->sprite = Sprite(texture);
        renderTextures.push_back(std::move(texture));
    }
    const Sides<float> edges = Screen::SafeAreaInsets();
    for (auto& pair : pagePairs) {
        for (auto& page : {pair.DocumentLeft, pair.DocumentRight}) {
            FitScreen(*page->Settings());
            ThemeManager::SetResponsiveClasses(page->Root());
        }
        pair.DocumentLeft->Settings()->safeAreaInsets = {.left = edges.left};
        pair.DocumentRight->Settings()->safeAreaInsets = {.right = edges.right};
    }
}

// Two pages side by side fill the screen, so each one gets half of its points.
void BookPageRenderTextureManager::FitScreen(PanelSettings& page) const {
    const float aspect = camera->Aspect();
    const bool fitsWidth = DeviceOrientationUtility::IsTablet() || aspect < 1; // also in a portrait window
    if (fitsWidth) {
        page.referenceSize = {TabletPageWidth, std::nearbyint(TabletPageWidth / aspect)};
        page.match = 0;
    } else {
        page.referenceSize = {std::nearbyint(aspect * PhonePageHeight), PhonePageHeight};
        page.match = 1;
    }
    page.theme = ThemeManager::GetCalculatedPanelSettings()->theme;
}

Ref<Document> BookPageRenderTextureManager::BuildDocument(const Asset<LayoutTemplate>& layout) {
    Ref<Document> document = Object::New("Page", GetObject())->Add<Document>();
    document->SetSettings(std::make_shared<PanelSettings>());
    document->SetLayout(layout);
    return document;
}

void BookPageRenderTextureManager::BuildScratchCard(BookPagePairObjects& pair, int index) {
    Ref<Object> card = scratchCardTemplate->Instantiate(GetObject());
    pair.ScratchCard = card->GetBelow<ScratchCard>();
    pair.ScratchCardHitbox = card->GetBelow<SpriteRenderer>();
    pair.ScratchCard->camera = camera;
    pair.ScratchCard->area = pair.ScratchCardHitbox;
    if (auto listener = card->GetBelow<ScratchOffProgressListener>()) listener->SetPageIndex(index);
}

// --- Spreads ---

void BookPageRenderTextureManager::SetTexture(const Ref<Document>& page,
                                              std::shared_ptr<RenderTexture> texture) {
    page->Root()->SetDisplayed(texture != nullptr);
    page->Settings()->target = std::move(texture);
}

void BookPageRenderTextureManager::SetupStaticPages(int index) {
    if (!IsSpread(index)) return;
    CoverPicture(pagePairs[size_t(index)]);
    for (int i = 0; i < int(pagePairs.size()); ++i) {
        const BookPagePairObjects& pair = pagePairs[size_t(i)];
        const bool isOpen = i == index;
        SetTexture(pair.DocumentLeft, isOpen ? renderTextures[OpenLeft] : nullptr);
        SetTexture(pair.DocumentRight, isOpen ? renderTextures[OpenRight] : nullptr);
    }
}

void BookPageRenderTextureManager::SetupAnimationPages(int index) {
    if (!IsSpread(index)) return;
    const BookPagePairObjects& pair = pagePairs[size_t(index)];
    CoverPicture(pair);
    SetTexture(pair.DocumentLeft, renderTextures[TurningLeft]);
    SetTexture(pair.DocumentRight, renderTextures[TurningRight]);
}

// --- Scratch cards ---

// Drawing all the covers at once would delay a frame, so each one is drawn when its spread first appears.
void BookPageRenderTextureManager::CoverPicture(const BookPagePairObjects& pair) {
    if (!hasCovers || pair.ScratchCard->Texture()) return;
    pair.ScratchCard->SetSurface(pair.ScratchCardHitbox->sprite);
    pair.DocumentRight->Root()->Q("ScratchOffCover")->Style().backgroundImage =
        Sprite(pair.ScratchCard->Texture());
}

void BookPageRenderTextureManager::ClearScratchCards() {
    hasCovers = false;
    for (auto& pair : pagePairs) pair.ScratchCard->UncoverAll();
}

void BookPageRenderTextureManager::EnableScratching(int index) {
    for (int i = 0; i < int(pagePairs.size()); ++i)
        pagePairs[size_t(i)].ScratchCard->takesTouches = i == index;
}

void BookPageRenderTextureManager::DisableScratching() {
    for (auto& pair : pagePairs) pair.ScratchCard->takesTouches = false;
}

// The picture is in the same place on every page, so one page reports it for all.
void BookPageRenderTextureManager::UpdateScratchOffLocation(Rect picture, Rect page) {
    if (picture.width <= 0 || picture.height <= 0 || page.width <= 0 || page.height <= 0) return;
    // As fractions of the page.
    const Vector2 center{picture.Center().x / page.width, picture.Center().y / page.height};
    const Vector2 size{picture.width / page.width, picture.height / page.height};

    // In the world, the page is as large as its sheet, with the origin in the middle of its left edge.
    static constexpr float BehindSheets = 5;
    const Vector3 sheetSize = renderers[OpenLeft]->GetObject()->localScale;
    const Vector3 worldPosition{center.x * sheetSize.x, (0.5f - center.y) * sheetSize.y, BehindSheets};
    const Vector2 worldSize{size.x * sheetSize.x, size.y * sheetSize.y};
    for (auto& pair : pagePairs) {
        Object& hitbox = *pair.ScratchCardHitbox->GetObject();
        const Sprite& surface = pair.ScratchCardHitbox->sprite;
        const Vector2 surfaceSize = surface.area.Size() / surface.pixelsPerUnit;
        hitbox.localPosition = worldPosition;
        hitbox.localScale = {worldSize.x / surfaceSize.x, worldSize.y / surfaceSize.y, 1};
    }
}
