#include "app/map_pages/BookView.h"

#include "app/qvui/events/MapTabEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

static constexpr float MaxTilt = 2; // in degrees

void BookView::SetVisualElements() {
    const std::string path = bookContents->GetCoverSpriteResourcePath();
    auto cover = Resources::Load<Picture>(path);
    if (!cover)
        Log::Warning("Failed to load book cover sprite for {} at path: {}", bookContents->title, path);
    TopElement->AddClass(BookColors::ConvertCoverColorEnumToCellClassName(bookContents->coverColor));
    TopElement->Q("BookCircleImage")->Style().backgroundImage = cover;
    TopElement->Q<Label>("BookNameLabel")->SetText(bookContents->title);
    TopElement->Q("CoreadBadge")->SetDisplayed(bookContents->isCoRead);
    const float tilt = Random::Range(0.f, MaxTilt);
    const bool leansRight = TopElement->SiblingIndex() % 2 == 1;
    TopElement->Q("BookImageBacking")->SetRotation(leansRight ? tilt : -tilt);
}

void BookView::OnTapped(const PointerUp&) {
    if (IsLocked())
        MapTabEvents::LockedBookCellTapped(bookContents);
    else
        MapTabEvents::BookCellTapped(bookContents);
}
