#include "older/books/BookBuilder.h"

#include "engine/base/Maths.h"
#include "engine/canvas/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/books/PageBuilder.h"
#include "older/books/UIBookActivityImageReveal.h"

COMPONENT(BookBuilder)

void BookBuilder::Fields(Archive& archive) { EACH_FIELD(archive, pageTemplates); }

void BookBuilder::SetPages(std::vector<Page> newPages, Ref<CanvasRect> newClosedRect,
                           bool arePicturesRevealed) {
    pages = std::move(newPages);
    closedRect = newClosedRect;
    if (arePicturesRevealed)
        for (int i = 0; i < int(pages.size()); ++i) revealedPictures.insert(i);
    right = AddPage(0);
}

Vector2 BookBuilder::PageSize() const {
    const Vector2 screen = GetObject()->GetInParents<Canvas>()->Root()->Size();
    return {1024, 2048 * screen.y / screen.x};
}

// Left pages have odd numbers. All pages are attached to the spine.
Ref<PageBuilder> BookBuilder::AddPage(int index) {
    if (index < 0 || index >= int(pages.size())) return {};
    const Page& page = pages[size_t(index)];
    const Ref<Object> object =
        Resources::Load<ObjectTemplate>(pageTemplates->GetTemplate(page.Type))->Instantiate(GetObject());
    const auto rect = object->Get<CanvasRect>();
    rect->SetPivot({float(index % 2), 0.5f});
    rect->SetSize(PageSize());
    rect->SetAnchoredPosition({});
    const auto builder = object->Get<PageBuilder>();
    builder->Init(page, this);
    if (const auto picture = object->GetBelow<UIBookActivityImageReveal>()) {
        picture->OnRevealComplete.Add(*this, [this, index] { revealedPictures.insert(index); });
        if (revealedPictures.contains(index)) picture->GetObject()->Send("AutoRevealMsg");
    }
    return builder;
}

// --- Turning ---

void BookBuilder::TurnFrom(const PageBuilder& page) {
    const bool isForward = right == &page;
    TurnTo(isForward ? spread + 1 : spread - 1);
}

void BookBuilder::TurnTo(int newSpread) {
    if (isTurning || newSpread == spread || newSpread < 0 || newSpread > LastSpread()) return;
    isTurning = true;
    const bool wasClosed = IsClosed();
    const bool isForward = newSpread > spread;
    if (wasClosed) Opening();
    spread = newSpread;
    const bool isClosing = IsClosed();

    previousPages = {left, right};
    const Ref<PageBuilder> turningPage = isForward ? right : left;
    left = AddPage(2 * spread - 1);
    right = AddPage(2 * spread);
    const Ref<PageBuilder> backOfTurningPage = isForward ? left : right;
    const Ref<PageBuilder> uncoveredPage = isForward ? right : left;
    if (uncoveredPage) uncoveredPage->GetObject()->SetSiblingIndex(0); // below the page that turns
    AnimateTurn(turningPage, backOfTurningPage);
    if (isClosing) SendToPages("BookClosingMsg");
    if (wasClosed) SendToPages("BookOpeningMsg");
}

static Tween ScaleWidth(const Ref<PageBuilder>& page, float from, float to, double seconds, Ease ease) {
    const Ref<Object> object = page->GetObject();
    return Tweens::Between(
               from, to, [object](float value) { object->localScale.x = value; }, seconds)
        .SetEase(ease);
}

// The front of the page folds up at the spine, then its back unfolds on the other side. `spread` is already
// the one that the book turns to.
void BookBuilder::AnimateTurn(const Ref<PageBuilder>& front, const Ref<PageBuilder>& back) {
    float newClosedSide = Open;
    if (spread == 0) newClosedSide = ClosedAtFront;
    if (spread == LastSpread()) newClosedSide = ClosedAtBack;
    const Tween closing = Tweens::To([this] { return closedSide; },
                                     [this](float value) { closedSide = value; }, newClosedSide, TurnSeconds)
                              .SetEase(Ease::InOutQuad);
    Sequence()
        .Then(ScaleWidth(front, 1, 0, TurnSeconds / 2, Ease::InQuad))
        .Then(ScaleWidth(back, 0, 1, TurnSeconds / 2, Ease::OutQuad))
        .At(0, closing)
        .SetOwner(*this)
        .OnComplete([this] { FinishTurn(); });
}

void BookBuilder::FinishTurn() {
    isTurning = false;
    for (auto& page : std::exchange(previousPages, {}))
        if (page) page->GetObject()->Destroy();
    SendToPages("ActivateBookPageMsg");
    if (IsClosed())
        Closed();
    else
        SpreadShown(spread);
}

void BookBuilder::TapText(const Page& page) {
    if (!isTurning) TextTapped(page);
}

// --- Position ---

static float ScaleToFit(Vector2 size, Vector2 availableSize) {
    return std::min(availableSize.x / size.x, availableSize.y / size.y);
}

// While the book opens or closes, it moves between closedRect and the middle of its parent.
void BookBuilder::LateFrame() {
    if (!closedRect) return;
    const Ref<Object> parent = GetObject()->Parent();
    const Rect openBounds = CanvasRect::BoundsOf(*parent);
    const Rect closedBounds = closedRect->Bounds();
    const Vector2 closedCenterInWorld = closedRect->GetObject()->ToWorld()(closedBounds.Center());
    const Vector2 closedCenter = parent->ToLocal(closedCenterInWorld);

    const Vector2 pageSize = PageSize();
    const float openScale = ScaleToFit(pageSize * Vector2{2, 1}, openBounds.Size());
    const float closedScale = ScaleToFit(pageSize, closedBounds.Size());
    const float howClosed = std::abs(closedSide); // from 0 (open) to 1
    const float scale = Lerp(openScale, closedScale, howClosed);
    const Vector2 center = Lerp(openBounds.Center(), closedCenter, howClosed);
    // A closed book has a page on only one side of its spine, so the spine moves to center that page.
    const Vector2 spineOffset{closedSide * pageSize.x / 2 * scale, 0};
    GetObject()->localScale = {scale, scale, 1};
    GetObject()->localPosition = Vector3(center + spineOffset);
}
