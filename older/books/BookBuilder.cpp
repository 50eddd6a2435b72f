#include "older/books/BookBuilder.h"

#include "engine/base/Maths.h"
#include "engine/canvas/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/ObjectTemplate.h"
#include "older/books/PageBuilder.h"
#include "older/books/UIBookActivityImageReveal.h"

COMPONENT(BookBuilder)

void BookBuilder::Fields(Archive& archive) { EACH_FIELD(archive, pageTemplates); }

void BookBuilder::Lay(std::vector<Page> all, Ref<CanvasRect> room, bool arePicturesFree) {
    pages = std::move(all);
    closedRoom = room;
    if (arePicturesFree)
        for (int i = 0; i < int(pages.size()); ++i) freePictures.insert(i);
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
        picture->OnRevealComplete.Add(*this, [this, index] { freePictures.insert(index); });
        if (freePictures.contains(index)) picture->GetObject()->Send("AutoRevealMsg");
    }
    return builder;
}

// --- Turning ---

void BookBuilder::TurnFrom(const PageBuilder& page) { TurnTo(spread + (right == &page ? 1 : -1)); }

static Tween Turn(const Ref<PageBuilder>& page, float from, float to, double seconds, Ease ease) {
    const Ref<Object> object = page->GetObject();
    return Tweens::Between(
               from, to, [object](float value) { object->localScale.x = value; }, seconds)
        .SetEase(ease);
}

// The page folds over until its back is on the other side.
void BookBuilder::TurnTo(int next) {
    if (isTurning || next == spread || next < 0 || next > LastSpread()) return;
    isTurning = true;
    const bool wasClosed = IsClosed(), isForward = next > spread;
    if (wasClosed) Opening();
    spread = next;

    const Ref<PageBuilder> newLeft = AddPage(2 * next - 1), newRight = AddPage(2 * next);
    const auto &below = isForward ? newRight : newLeft, &back = isForward ? newLeft : newRight;
    const auto& face = isForward ? right : left;
    if (below) below->GetObject()->SetSiblingIndex(0);
    leaving = {left, right};
    Sequence()
        .Then(Turn(face, 1, 0, TurnSeconds / 2, Ease::InQuad))
        .Then(Turn(back, 0, 1, TurnSeconds / 2, Ease::OutQuad))
        .At(0, Tweens::To([this] { return lean; }, [this](float value) { lean = value; },
                          next == 0              ? -1
                          : next == LastSpread() ? 1
                                                 : 0,
                          TurnSeconds)
                   .SetEase(Ease::InOutQuad))
        .SetOwner(*this)
        .OnComplete([this] { Settle(); });
    left = newLeft;
    right = newRight;
    if (IsClosed()) Tell("BookClosingMsg");
    if (wasClosed) Tell("BookOpeningMsg");
}

void BookBuilder::Settle() {
    isTurning = false;
    for (auto& page : std::exchange(leaving, {}))
        if (page) page->GetObject()->Destroy();
    Tell("ActivateBookPageMsg");
    if (IsClosed())
        Closed();
    else
        SpreadShown(spread);
}

void BookBuilder::TapText(const Page& page) {
    if (!isTurning) TextTapped(page);
}

// --- Position ---

void BookBuilder::LateFrame() {
    if (!closedRoom) return;
    const Ref<Object> around = GetObject()->Parent();
    const Rect open = CanvasRect::BoundsOf(*around), closed = closedRoom->Bounds();
    const Vector2 closedMiddle = around->ToLocal(closedRoom->GetObject()->ToWorld()(closed.Center()));
    const auto fit = [](Vector2 size, Vector2 room) { return std::min(room.x / size.x, room.y / size.y); };
    const float share = std::abs(lean);
    const Vector2 page = PageSize();
    const float scale = Lerp(fit(page * Vector2{2, 1}, open.Size()), fit(page, closed.Size()), share);
    const Vector2 middle = Lerp(open.Center(), closedMiddle, share);
    GetObject()->localScale = {scale, scale, 1};
    GetObject()->localPosition = Vector3(middle + Vector2{lean * page.x / 2 * scale, 0});
}
