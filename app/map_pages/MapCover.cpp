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
    if (--count > 0) return;
    const auto scenes = LoadingScreenManager::I();
    if (scenes && scenes->IsLeavingScene()) return; // nothing comes back to a map that is being left
    Gone();
    if (count > 0) return;
    MapTabEvents::ShowTabs(isAnimated);
    LessonMapEvents::ShowHeaderView(isAnimated);
}
