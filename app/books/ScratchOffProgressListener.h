// ScratchOffProgressListener: raises BookEvents while the child uncovers a picture, and clears the rest once
// enough of it is visible.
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
