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

// Each sheet of paper shows a texture. SetupStaticPages and SetupAnimationPages choose what's drawn on them.
void BookPageRenderTextureManager::CreateRenderTextures() {
    const Vector2 screen = camera->PixelSize();
    renderTextures.clear();
    for (auto& renderer : renderers) {
        auto texture = std::make_shared<RenderTexture>(int(screen.x) / 2, int(screen.y));
        renderer->sprite = Sprite(texture);
        renderTextures.push_back(std::move(texture));
    }
}

void BookPageRenderTextureManager::FitScreen() {
    CreateRenderTextures();
    const Sides<float> edges = Screen::SafeAreaInsets();
    for (auto& pair : pagePairs) {
        for (auto& page : {pair.DocumentLeft, pair.DocumentRight}) {
            FitPage(*page->Settings());
            ThemeManager::SetResponsiveClasses(page->Root());
        }
        // Each page reaches only one side of the screen, so only a notch on that side can cover it.
        pair.DocumentLeft->Settings()->safeAreaInsets = {.left = edges.left};
        pair.DocumentRight->Settings()->safeAreaInsets = {.right = edges.right};
    }
}

// On a tablet or in a portrait window, a page is TabletPageWidth wide. On a phone, it's PhonePageHeight high.
void BookPageRenderTextureManager::FitPage(PanelSettings& page) const {
    static constexpr float KeepWidth = 0, KeepHeight = 1;
    const float aspect = camera->Aspect();
    const bool isPortrait = aspect < 1;
    if (DeviceOrientationUtility::IsTablet() || isPortrait) {
        page.referenceSize = {TabletPageWidth, std::nearbyint(TabletPageWidth / aspect)};
        page.match = KeepWidth;
    } else {
        page.referenceSize = {std::nearbyint(aspect * PhonePageHeight), PhonePageHeight};
        page.match = KeepHeight;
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
    DrawScratchCover(pagePairs[size_t(index)]);
    // Only the open spread is drawn. All other pages lose their textures, which hides them.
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
    DrawScratchCover(pair);
    SetTexture(pair.DocumentLeft, renderTextures[TurningLeft]);
    SetTexture(pair.DocumentRight, renderTextures[TurningRight]);
}

// --- Scratch cards ---

// Draws what the child rubs off a picture. Drawing this for all pictures at once would delay a frame, so each
// one gets its cover when its spread first appears.
void BookPageRenderTextureManager::DrawScratchCover(const BookPagePairObjects& pair) {
    if (!hasScratchCovers || pair.ScratchCard->Texture()) return;
    pair.ScratchCard->SetSurface(pair.ScratchCardHitbox->sprite);
    pair.DocumentRight->Root()->Q("ScratchOffCover")->Style().backgroundImage =
        Sprite(pair.ScratchCard->Texture());
}

void BookPageRenderTextureManager::ClearScratchCards() {
    hasScratchCovers = false;
    for (auto& pair : pagePairs) pair.ScratchCard->UncoverAll();
}

void BookPageRenderTextureManager::EnableScratching(int index) {
    for (int i = 0; i < int(pagePairs.size()); ++i)
        pagePairs[size_t(i)].ScratchCard->takesTouches = i == index;
}

void BookPageRenderTextureManager::DisableScratching() {
    for (auto& pair : pagePairs) pair.ScratchCard->takesTouches = false;
}

static void PlaceHitbox(const SpriteRenderer& hitbox, Vector3 position, Vector2 size) {
    const Sprite& surface = hitbox.sprite;
    const Vector2 unscaledSize = surface.area.Size() / surface.pixelsPerUnit;
    hitbox.GetObject()->localPosition = position;
    hitbox.GetObject()->localScale = {size.x / unscaledSize.x, size.y / unscaledSize.y, 1};
}

// Puts the areas where fingers can rub in the same place as the pictures. All pages have their picture in the
// same place, so a report from one of them is enough.
void BookPageRenderTextureManager::UpdateScratchOffLocation(Rect picture, Rect page) {
    if (picture.width <= 0 || picture.height <= 0 || page.width <= 0 || page.height <= 0) return;
    // The picture's place as fractions of its page, which starts at (0, 0).
    const Vector2 center{picture.Center().x / page.width, picture.Center().y / page.height};
    const Vector2 size{picture.width / page.width, picture.height / page.height};

    // The same place on the sheet that shows the page. Positions are relative to the middle of its left edge.
    static constexpr float BehindSheets = 5;
    const Vector3 sheetSize = renderers[OpenLeft]->GetObject()->localScale;
    const Vector3 positionOnSheet{center.x * sheetSize.x, (0.5f - center.y) * sheetSize.y, BehindSheets};
    const Vector2 sizeOnSheet{size.x * sheetSize.x, size.y * sheetSize.y};
    for (auto& pair : pagePairs) PlaceHitbox(*pair.ScratchCardHitbox, positionOnSheet, sizeOnSheet);
}
