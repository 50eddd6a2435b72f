// MapCover: held by whatever lies over the map, be it a card, a film or gifts. With each one tabs, bars,
// banners and Ruzu make way, and once the last one has gone, however that came about, they are back.
//
//     cover = Make<MapCover>();
//     cover = nullptr; // unless its holder has gone before
#pragma once

#include "engine/base/Event.h"

class MapCover : public Kept {
public:
    explicit MapCover(bool isAnimated = true) : isAnimated(isAnimated) {}

    static bool IsThere() { return count > 0; }
    bool IsOnlyOne() const { return count == 1; }

    // The last one has gone, and tabs and bars are about to return: whoever has waited can cover the map now.
    static inline Event<> Gone;

protected:
    void Initialize() override;
    void Ended() override;

private:
    static inline int count = 0;
    const bool isAnimated; // whether tabs and bars slide away and back
};
