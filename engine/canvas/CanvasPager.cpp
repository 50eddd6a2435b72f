#include "engine/canvas/CanvasPager.h"

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasLayout.h"

COMPONENT(CanvasPager)

static constexpr float Foresight = 0.2f; // seconds of gliding to predict after release

void CanvasPager::Fields(Archive& archive) {
    CanvasScrollView::Fields(archive);
    EACH_FIELD(archive, next, previous, highestPage, movesOn, keepsButtons);
}

void CanvasPager::Started() {
    if (!Content()->GetObject()->Get<CanvasRow>()) {
        Content()->GetObject()->Add<CanvasRow>()->align = CanvasAlign::MiddleLeft;
        Content()->GetObject()->Add<CanvasFit>()->width = true;
    }
    if (next) next->Clicked.Add(*this, [this] { GoToNext(); });
    if (previous) previous->Clicked.Add(*this, [this] { GoTo(page - 1); });
}

std::vector<Ref<CanvasRect>> CanvasPager::Pages() const {
    std::vector<Ref<CanvasRect>> pages;
    if (Content())
        for (const Ref<Object>& child : Content()->GetObject()->Children())
            if (const auto rect = child->Get<CanvasRect>(); rect && child->IsActiveSelf())
                pages.push_back(rect);
    return pages;
}

int CanvasPager::LastReached() const {
    const int last = PageCount() - 1;
    if (!movesOn) return std::min(last, page);
    return highestPage < 0 ? last : std::min(last, highestPage);
}

void CanvasPager::AddPage(Ref<Object> added) {
    added->SetParent(Content()->GetObject(), Object::Keep::Local);
}

void CanvasPager::GoTo(int wanted) {
    if (wanted < 0 || wanted > LastReached() || wanted == page) return;
    page = wanted;
    isSettled = false;
    x.GlideTo(OffsetOf(page));
}

void CanvasPager::Reset() {
    page = 0;
    isSettled = false;
    StopMoving();
}

float CanvasPager::OffsetOf(int wanted) const {
    const auto pages = Pages();
    if (wanted < 0 || wanted >= int(pages.size())) return 0;
    const CanvasRect& shown = *pages[size_t(wanted)];
    const float middle =
        shown.GetObject()->localPosition.x + shown.Bounds().Center().x - Content()->Bounds().x;
    return middle - Room().width / 2;
}

void CanvasPager::Read() {
    CanvasScrollView::Read();
    x.range = OffsetOf(LastReached());
}

void CanvasPager::LateFrame() {
    if (!Content()) return;
    CanvasPass::Run(); // pages may be new or resized
    CanvasScrollView::LateFrame();
    if (next && keepsButtons) next->interactable = page < LastReached();
    if (previous && keepsButtons) previous->interactable = page > 0;
    if (page > LastReached() && LastReached() >= 0) GoTo(LastReached()); // it's gone
    if (x.IsDragged() || !x.IsResting()) return;
    x.offset = OffsetOf(page);
    Place();
    if (!std::exchange(isSettled, true) && PageCount() > 0) Settled(page);
}

// One turn of the wheel moves one page, however long it lasts.
bool CanvasPager::Scroll(Vector2 way) {
    if (!IsInteractable()) return false;
    if (isSettled) GoTo(page + (ScrollMotion::Sideways(way) > 0 ? 1 : -1));
    return !isSettled;
}

// A drag moves one page at most.
void CanvasPager::LetGo() {
    const float gone = x.offset + x.Speed() * Foresight - OffsetOf(page), half = Room().width / 2;
    CanvasScrollView::LetGo();
    const int wanted = page + (gone > half ? 1 : gone < -half ? -1 : 0);
    if (wanted >= 0 && wanted <= LastReached()) page = wanted;
    isSettled = false;
    x.GlideTo(OffsetOf(page));
}
