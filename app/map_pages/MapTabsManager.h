// MapTabsManager: what the map begins with, one after the other: its gifts and the question how the lesson
// went, messages that are due, Ruzu with what there is to do, the tabs, then the link that has opened the
// app. It also leads from tab to tab; each has a script of its own, BooksTab, VideosTab and GamesTab.
#pragma once

#include "app/base/DeeplinkParseResult.h"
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

    // Whether the map has to tell something about the app or the device before its tabs come.
    static bool HasPendingErrorDialogs();

    void Fields(Archive& archive) override { archive("mainDocument", mainDocument); }

private:
    void Created() override;
    void Enabled() override;
    void Started() override { Start(HandleStateFlags()); }

    Routine HandleStateFlags();
    Routine ShowStartupDialogs();
    Routine ProcessDeeplink();
    void FollowLink(DeeplinkDestination destination);
    Routine ShowToasterIfNecessary();
    void ChooseTab();
    void FinishSequence();
    void OnTabPressed(MapTab tab);
    void TellBars() const; // which tab is open
    Ref<Object> CreateAnchorForTab(MapTab tab);

    Ref<Document> mainDocument;
    Held<SideTabView> tabView;
    Held<TabsAnimationView> tabsAnimationView;
    Ref<Object> bookButtonAnchor, gameButtonAnchor, videoButtonAnchor;
    MapTab currentTab = MapTab::Lessons;
    bool isSequenceUnderWay = false; // gifts with their survey, or a jump after the assessment
};
