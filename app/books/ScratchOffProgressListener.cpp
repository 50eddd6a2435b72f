#include "app/books/ScratchOffProgressListener.h"

#include "app/qvui/events/BookEvents.h"

COMPONENT(ScratchOffProgressListener)

// Once this much or less is still covered, the rest is cleared.
static constexpr float ScratchAutoCompleteProgress = 0.65f;

void ScratchOffProgressListener::Created() {
    scratchCard->CoveredChanged.Add(*this, [this](float covered) { OnEraseProgress(covered); });
}

void ScratchOffProgressListener::OnEraseProgress(float covered) {
    if (covered == 0) return; // the call to UncoverAll below also ends up here
    BookEvents::ScratchCardProgressMade();
    if (covered > ScratchAutoCompleteProgress) return;
    scratchCard->UncoverAll();
    BookEvents::ScratchCardCleared(pageIndex);
}
