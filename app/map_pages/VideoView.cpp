#include "app/map_pages/VideoView.h"

#include "app/media/GraphemeView.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

// A television's color for each VideoActorType, in the same order.
static constexpr const char* ColorClasses[] = {"", "video--blue", "video--yellow", "video--red",
                                               "video--green"};

void VideoView::SetVisualElements() {
    TopElement->AddClass(ColorClasses[int(data->videoActorType)]);
    Screen()->Style().backgroundImage = Resources::Load<Picture>(data->thumbnail);
    const auto letters = TopElement->Q("DigraphContainer");
    for (auto spelling : Split(data->digraph, '/')) { // each one is a single grapheme, such as "(ch)"
        auto graphemes = GraphemeData::ParseGraphemesFromString(spelling);
        if (!graphemes.empty()) GraphemeView::AddTo(letters, graphemes.front(), GraphemeTextSize::Small);
    }
    letters->SetDisplayed(letters->ChildCount() > 0); // songs have none
}

void VideoView::OnTapped(const PointerUp&) {
    if (IsLocked())
        MapTabEvents::LockedVideoCellTapped(data->id);
    else
        MapTabEvents::VideoCellTapped(data->id);
}
