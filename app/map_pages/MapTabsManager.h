// MapTabsManager: switches between the map's tabs. Each shelf has its own script: BooksTab, VideosTab and
// GamesTab.
#pragma once

#include "app/map_pages/SideTabView.h"
#include "app/map_pages/TabsAnimationView.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class MapTabsManager : public Script {
public:
    // World objects that stay under their tabs, for gifts to fly to.
    Ref<Object> BookButtonTransform() const { return bookButtonAnchor; }
    Ref<Object> GameButtonTransform() const { return gameButtonAnchor; }
    Ref<Object> VideoButtonTransform() const { return videoButtonAnchor; }

    MapTab CurrentTab() const { return currentTab; }

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;

    void Subscribe();
    void OnTabPressed(MapTab tab);
    void UpdateBars() const; // tells the bars over the map which tab is open
    Ref<Object> CreateAnchorForTab(MapTab tab);

    Ref<Document> mainDocument;
    Held<SideTabView> tabView;
    Held<TabsAnimationView> tabsAnimationView;
    Ref<Object> bookButtonAnchor, gameButtonAnchor, videoButtonAnchor;
    MapTab currentTab = MapTab::Lessons;
};
