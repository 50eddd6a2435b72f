// ScratchOffProgressListener: tells how far a picture is rubbed free, and clears the rest when enough of it
// can be seen.
#pragma once

#include "engine/canvas/ScratchCard.h"

class ScratchOffProgressListener : public Script {
public:
    void SetPageIndex(int index) { pageIndex = index; }
    void Fields(Archive& archive) override { EACH_FIELD(archive, scratchCard); }

private:
    void Created() override;
    void OnEraseProgress(float covered);

    Ref<ScratchCard> scratchCard;
    int pageIndex = 0;
};
