// VideoView: a film on its shelf, shown as a television with the film's characters, above the letters it
// sings about.
#pragma once

#include "app/map_pages/CellView.h"

class VideoView : public CellView {
public:
    VideoView(const Ref<Element>& shelf, Asset<VideoDataObjectSO> film)
        : CellView(shelf, "VideoCell"), data(std::move(film)) {}

    Ref<Element> Screen() const { return TopElement->Q("Screen"); }

protected:
    void SetVisualElements() override;
    void OnTapped(const PointerUp& event) override;

private:
    const Asset<VideoDataObjectSO> data;
};
