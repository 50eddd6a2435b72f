// MapTabEvents: the tabs next to the map, for books, games and films.
#pragma once

#include "engine/assets/Asset.h"
#include "engine/base/Enum.h"
#include "engine/base/Task.h"

#include <string>

struct BookContentsSO;
struct Vector2;

ENUM(MapTab, None, Lessons, Videos, Games, Books)

struct MapTabEvents {
    static inline Event<MapTab> TabPressed;
    static inline Event<float> TabSizeChanged;
    static inline Event<Asset<BookContentsSO>> BookCellTapped, LockedBookCellTapped;
    static inline Event<std::string, Vector2> GameCellTapped;
    static inline Event<std::string> PlayButtonClicked;
    static inline Event<> GameFullscreenBackPressed;
    static inline Event<std::string> PrintableCellTapped, OpenRewardsModal;
    static inline Event<> CloseRewardsModal;
    static inline Event<int> VideoCellTapped, LockedVideoCellTapped;
    static inline Event<bool> HideTabs, ShowTabs;
    // Set by the page that shows the tabs. Empty until there has been one.
    static inline std::function<Task<>(bool, CancellationToken)> HideTabsAsync;
    static inline Event<> InitialStartupRevealReady, PhysicalBooksCalloutShowMeTapped,
        PhysicalBooksCalloutDismissed, ShowPreReaderCallout, PreReaderCalloutDismissed, OpenBookLibrary,
        OpenGameLibrary;
    static inline Event<int> OpenBook;
    static inline Event<> HideTabBackground, FadeTabBackgroundIn, PulseBookTab, PulseGameTab, PulseVideoTab;
};
