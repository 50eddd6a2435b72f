// MapTabsManager: leads from tab to tab of the map. Each shelf has a script of its own: BooksTab, VideosTab
// and GamesTab.
#pragma once

#include "app/map_pages/SideTabView.h"
#include "app/map_pages/TabsAnimationView.h"
#include "app/qvui/events/MapTabEvents.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class MapTabsManager : public Script {
public:
    // Where gifts fly to: things of the world that stay under their tabs.
    Ref<Object> BookButtonTransform() const { return bookButtonAnchor; }
    Ref<Object> GameButtonTransform() const { return gameButtonAnchor; }
    Ref<Object> VideoButtonTransform() const { return videoButtonAnchor; }

    MapTab CurrentTab() const { return currentTab; }

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument); }

private:
    void Created() override;

    void Subscribe();
    void OnTabPressed(MapTab tab);
    void TellBars() const; // tells the bars which tab is open
    Ref<Object> CreateAnchorForTab(MapTab tab);

    Ref<Document> mainDocument;
    Held<SideTabView> tabView;
    Held<TabsAnimationView> tabsAnimationView;
    Ref<Object> bookButtonAnchor, gameButtonAnchor, videoButtonAnchor;
    MapTab currentTab = MapTab::Lessons;
};
