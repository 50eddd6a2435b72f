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
    page.referenceSize = fitsWidth ? Vector2{TabletPageWidth, std::nearbyint(TabletPageWidth / aspect)}
                                   : Vector2{std::nearbyint(aspect * PhonePageHeight), PhonePageHeight};
    page.match = fitsWidth ? 0 : 1;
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

void BookPageRenderTextureManager::ShowIn(const Ref<Document>& page, std::shared_ptr<RenderTexture> texture) {
    page->Root()->SetDisplayed(texture != nullptr);
    page->Settings()->target = std::move(texture);
}

void BookPageRenderTextureManager::SetupStaticPages(int index) {
    if (!IsSpread(index)) return;
    Cover(pagePairs[size_t(index)]);
    for (int i = 0; i < int(pagePairs.size()); ++i) {
        BookPagePairObjects& pair = pagePairs[size_t(i)];
        ShowIn(pair.DocumentLeft, i == index ? renderTextures[0] : nullptr);
        ShowIn(pair.DocumentRight, i == index ? renderTextures[1] : nullptr);
    }
}

void BookPageRenderTextureManager::SetupAnimationPages(int index) {
    if (!IsSpread(index)) return;
    Cover(pagePairs[size_t(index)]);
    ShowIn(pagePairs[size_t(index)].DocumentLeft, renderTextures[2]);
    ShowIn(pagePairs[size_t(index)].DocumentRight, renderTextures[3]);
}

// --- Scratch cards ---

// Drawing all the covers at once would delay a frame, so each one is drawn when its spread first appears.
void BookPageRenderTextureManager::Cover(const BookPagePairObjects& pair) {
    if (!hasCovers || pair.ScratchCard->Texture()) return;
    pair.ScratchCard->SetSurface(pair.ScratchCardHitbox->sprite);
    pair.DocumentRight->Root()->Q("ScratchOffCover")->Style().backgroundImage =
        Sprite(pair.ScratchCard->Texture());
}

void BookPageRenderTextureManager::ClearScratchCards() {
    hasCovers = false;
    for (auto& pair : pagePairs) pair.ScratchCard->Clear();
}

void BookPageRenderTextureManager::LetRub(int index) {
    for (int i = 0; i < int(pagePairs.size()); ++i)
        pagePairs[size_t(i)].ScratchCard->takesTouches = i == index;
}

// The picture is in the same place on every page, so one page reports it for all.
void BookPageRenderTextureManager::UpdateScratchOffLocation(Rect picture, Rect page) {
    if (picture.width <= 0 || picture.height <= 0 || page.width <= 0 || page.height <= 0) return;
    const Vector3 paper = renderers[0]->GetObject()->localScale;
    const Vector2 middle = picture.Center();
    for (auto& pair : pagePairs) {
        Object& area = *pair.ScratchCardHitbox->GetObject();
        const Sprite& surface = pair.ScratchCardHitbox->sprite;
        const Vector2 size = surface.area.Size() / surface.pixelsPerUnit;
        area.localPosition = {middle.x / page.width * paper.x, -paper.y * (middle.y / page.height - 0.5f), 5};
        area.localScale = {picture.width / page.width * paper.x / size.x,
                           picture.height / page.height * paper.y / size.y, 1};
    }
}
