#include "app/map_pages/MapCover.h"

#include "app/qvui/events/LessonMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/shell/LoadingScreenManager.h"

void MapCover::Initialize() {
    ++count;
    MapTabEvents::HideTabs(isAnimated);
    LessonMapEvents::HideHeaderView(isAnimated);
}

void MapCover::Ended() {
    --count;
    if (count > 0) return;
    const auto scenes = LoadingScreenManager::I();
    if (scenes && scenes->IsLeavingScene()) return; // the tabs and bars stay hidden while the map closes
    LastCoverGone(); // whatever was waiting for this event may cover the map again
    if (count > 0) return;
    MapTabEvents::ShowTabs(isAnimated);
    LessonMapEvents::ShowHeaderView(isAnimated);
}
