// CellView: an item on a shelf beside the map. While locked, it names the lesson that unlocks it; while
// downloading, it shows the progress.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/TappableView.h"

class CellView : public TappableView {
public:
    // Adds a copy of the layout to the end of the shelf.
    CellView(const Ref<Element>& shelf, const std::string& layout);

    void SetLock(const LessonLock& lock);
    void SetDownload(std::optional<float> progress); // from 0 to 1; empty if it isn't downloading
    void PlayDownloadCompleteBounce();

protected:
    Ref<Element> AnimationTarget() const override { return TopElement->Q("CellBackground"); }
    bool IsLocked() const { return lock.IsLocked; }

private:
    void UpdateLabel();

    LessonLock lock;
    std::optional<float> download;
    Tween bounce;
};
