#include "app/media/PagePlayer.h"

#include "app/qvui/events/VideoPlayerEvents.h"

void PagePlayer::Created() {
    VideoPlayerEvents::FullscreenSizeRequested.Add(*this, [this] {
        if (IsActive()) DispatchFullscreenSize();
    });
    if (mainDocument) SetMainDocument(mainDocument);
}

void PagePlayer::SetMainDocument(const Ref<Document>& document) {
    mainDocument = document;
    mainDocument->Root()->On<GeometryChanged>(*this, [this](GeometryChanged&) { DispatchFullscreenSize(); });
}

void PagePlayer::DispatchFullscreenSize() const {
    if (!mainDocument || !mainDocument->Root()) return;
    const Rect box = mainDocument->Root()->Box();
    VideoPlayerEvents::FullscreenSizeUpdated(box.width, box.height);
}
