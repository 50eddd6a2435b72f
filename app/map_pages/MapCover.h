// MapCover: held by anything that covers the map, such as a card, a film or gifts. Tabs, bars, banners and
// Ruzu hide, and return once the last cover is gone, for whatever reason.
//
//     cover = Make<MapCover>();
//     cover = nullptr; // or when its owner is destroyed
#pragma once

#include "engine/base/Event.h"

class MapCover : public Kept {
public:
    explicit MapCover(bool isAnimated = true) : isAnimated(isAnimated) {}

    static bool IsMapCovered() { return count > 0; }
    bool IsOnlyOne() const { return count == 1; }

    // Tabs and bars are about to return. Anything that was waiting can open now.
    static inline Event<> LastCoverGone;

protected:
    void Initialize() override;
    void Ended() override;

private:
    static inline int count = 0;
    const bool isAnimated; // whether tabs and bars slide away and back
};
