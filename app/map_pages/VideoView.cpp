#include "app/map_pages/VideoView.h"

#include "app/qvui/events/MapTabEvents.h"
#include "engine/base/Text.h"
#include "engine/draw/Picture.h"
#include "engine/ui/InlineStyle.h"

static constexpr const char* colours[] = {"", "video--blue", "video--yellow", "video--red", "video--green"};

void VideoView::SetVisualElements() {
    TopElement->AddClass(colours[int(data->videoActorType)]);
    Screen()->Style().backgroundImage = Resources::Load<Picture>(data->thumbnail);
    for (auto spelling : Split(data->digraph, '/')) {
        auto graphemes = GraphemeData::ParseGraphemesFromString(spelling);
        if (graphemes.empty()) continue;
        letters.push_back(GraphemeView::Instantiate());
        letters.back()->SetGraphemeStyles(graphemes.front());
        letters.back()->SetGraphemeSize(GraphemeTextSize::Small);
        TopElement->Q("DigraphContainer")->Add(letters.back()->Top());
    }
    TopElement->Q("DigraphContainer")->SetDisplayed(!letters.empty()); // a song has none
}

void VideoView::OnTapped(const PointerUp&) {
    (IsLocked() ? MapTabEvents::LockedVideoCellTapped : MapTabEvents::VideoCellTapped)(data->id);
}
