// CellView: something that stands on a shelf beside the map. Until it is open it names the lesson that brings
// it, and while it is being fetched it shows how far that is.
#pragma once

#include "app/curriculum/LessonDataManager.h"
#include "app/qvui/TappableView.h"

class CellView : public TappableView {
public:
    // A copy of the layout, at the end of the shelf.
    CellView(const Ref<Element>& shelf, const std::string& layout);

    void SetLock(const LessonLock& lock);
    void SetDownload(std::optional<float> progress); // from 0 to 1; none: it isn't being fetched
    void PlayDownloadCompleteBounce();

protected:
    Ref<Element> AnimationTarget() const override { return TopElement->Q("CellBackground"); }
    bool IsLocked() const { return lock.IsLocked; }

private:
    void SetLine();

    LessonLock lock;
    std::optional<float> download;
    Tween bounce;
};
