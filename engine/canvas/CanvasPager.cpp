#include "engine/canvas/CanvasPager.h"

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasLayout.h"

COMPONENT(CanvasPager)

static constexpr float PredictedSeconds = 0.2f; // of gliding after release

void CanvasPager::Fields(Archive& archive) {
    CanvasScrollView::Fields(archive);
    EACH_FIELD(archive, next, previous, highestPage, movesOn, keepsButtons);
}

void CanvasPager::Started() {
    Object& pageParent = *Content()->GetObject();
    // Puts the pages side by side, unless the scene arranges them in a row of its own.
    if (!pageParent.Get<CanvasRow>()) {
        pageParent.Add<CanvasRow>()->align = CanvasAlign::MiddleLeft;
        pageParent.Add<CanvasFit>()->width = true; // as wide as all pages together
    }
    if (next) next->Clicked.Add(*this, [this] { GoToNext(); });
    if (previous) previous->Clicked.Add(*this, [this] { GoTo(page - 1); });
}

std::vector<Ref<CanvasRect>> CanvasPager::Pages() const {
    std::vector<Ref<CanvasRect>> pages;
    if (!Content()) return pages;
    for (const Ref<Object>& child : Content()->GetObject()->Children()) {
        const Ref<CanvasRect> rect = child->Get<CanvasRect>();
        if (rect && child->IsActiveSelf()) pages.push_back(rect);
    }
    return pages;
}

int CanvasPager::LastReachablePage() const {
    const int last = PageCount() - 1;
    if (!movesOn) return std::min(last, page);
    return highestPage < 0 ? last : std::min(last, highestPage);
}

void CanvasPager::AddPage(Ref<Object> added) {
    added->SetParent(Content()->GetObject(), Object::Keep::Local);
}

void CanvasPager::GoTo(int newPage) {
    if (newPage == page || !IsReachable(newPage)) return;
    page = newPage;
    isSettled = false;
    xMotion.GlideTo(OffsetOf(page));
}

void CanvasPager::Reset() {
    page = 0;
    isSettled = false;
    StopMoving();
}

float CanvasPager::OffsetOf(int index) const {
    const auto pages = Pages();
    if (index < 0 || index >= int(pages.size())) return 0;
    const CanvasRect& rect = *pages[size_t(index)];
    const float center = rect.GetObject()->localPosition.x + rect.Bounds().Center().x - Content()->Bounds().x;
    return center - Viewport().width / 2;
}

void CanvasPager::ReadContent() {
    CanvasScrollView::ReadContent();
    xMotion.range = OffsetOf(LastReachablePage());
}

void CanvasPager::LateFrame() {
    if (!Content()) return;
    CanvasPass::Run(); // pages may be new or resized
    CanvasScrollView::LateFrame();
    const int lastPage = LastReachablePage();
    UpdateButtons(lastPage);
    if (page > lastPage && lastPage >= 0) GoTo(lastPage); // the current page has become unreachable
    if (xMotion.IsResting()) StayOnPage();
}

void CanvasPager::UpdateButtons(int lastPage) {
    if (!keepsButtons) return;
    if (next) next->interactable = page < lastPage;
    if (previous) previous->interactable = page > 0;
}

void CanvasPager::StayOnPage() {
    xMotion.offset = OffsetOf(page); // may have changed, if pages were added or resized
    MoveContent();
    if (isSettled) return;
    isSettled = true;
    if (PageCount() > 0) Settled(page);
}

// The wheel moves one page at a time, however fast it turns.
bool CanvasPager::Scroll(Vector2 movement) {
    if (!IsInteractable()) return false;
    if (!isSettled) return true; // until the pager has settled on a page, further turns do nothing
    const int oldPage = page;
    GoTo(ScrollMotion::Sideways(movement) > 0 ? page + 1 : page - 1);
    return page != oldPage; // beyond the first and last page, whatever is around the pager scrolls
}

// A drag moves one page at most.
void CanvasPager::LetGo() {
    const float predictedOffset = xMotion.offset + xMotion.Speed() * PredictedSeconds;
    const float distance = predictedOffset - OffsetOf(page);
    const float halfWidth = Viewport().width / 2;
    CanvasScrollView::LetGo(); // may reset the speed, so it has been read before

    int newPage = page;
    if (distance > halfWidth)
        newPage = page + 1;
    else if (distance < -halfWidth)
        newPage = page - 1;
    if (IsReachable(newPage)) page = newPage;
    isSettled = false;
    xMotion.GlideTo(OffsetOf(page));
}
