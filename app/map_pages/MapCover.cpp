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
    if (scenes && scenes->IsLeavingScene()) return; // nothing returns if the map is closing
    Gone();
    if (count > 0) return; // something has been waiting for this moment, and covers the map now
    MapTabEvents::ShowTabs(isAnimated);
    LessonMapEvents::ShowHeaderView(isAnimated);
}
