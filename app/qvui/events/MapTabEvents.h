// MapTabEvents: the tabs for the map itself (Lessons), books, games and films. Games are identified by their
// keys from MinigameTypeMapping.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"
#include "engine/base/Task.h"

#include <string>

struct BookContentsSO;
struct Vector2;

ENUM(MapTab, None, Lessons, Videos, Games, Books)

struct MapTabEvents {
    // --- Tabs ---

    static inline Event<MapTab> TabPressed; // also raised to open a tab from code
    static inline Event<> OpenBookLibrary, OpenGameLibrary;
    static inline Event<float> TabSizeChanged;    // the width in points
    static inline Event<bool> HideTabs, ShowTabs; // true for an animation
    // Set by the page that shows the tabs. Empty until there has been one.
    static inline std::function<Task<>(bool, CancellationToken)> HideTabsAsync;
    static inline Event<> HideTabBackground, FadeTabBackgroundIn;
    static inline Event<> PulseBookTab, PulseGameTab, PulseVideoTab; // when a gift arrives there
    static inline Event<> InitialStartupRevealReady; // the map has opened, and its startup dialogs are closed

    // --- Books ---

    static inline Event<Asset<BookContentsSO>> BookCellTapped, LockedBookCellTapped;
    static inline Event<int> OpenBook; // the id of a suggested book
    static inline Event<> PhysicalBooksCalloutShowMeTapped, PhysicalBooksCalloutDismissed;

    // --- Games ---

    static inline Event<std::string, Vector2> GameCellTapped; // the game, and where it was tapped on the page
    static inline Event<std::string> PrintableCellTapped;
    static inline Event<std::string> PlayButtonClicked; // on the game's own page
    static inline Event<> GameFullscreenBackPressed;
    static inline Event<std::string> OpenRewardsModal; // lists the game's packs
    static inline Event<> CloseRewardsModal;

    // --- Films ---

    static inline Event<int> VideoCellTapped, LockedVideoCellTapped; // the film's id

    // --- A message for children who don't know any letters yet ---

    static inline Event<> ShowPreReaderCallout, PreReaderCalloutDismissed;
};
