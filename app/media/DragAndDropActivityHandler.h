// DragAndDropActivityHandler: plays sounds and resets items on drag-and-drop pages, after a short delay so
// that the child sees what happened.
#pragma once

#include "engine/ui/Element.h"

class DragAndDropActivityHandler : public Kept {
public:
    explicit DragAndDropActivityHandler(Held<Element> top) : topElement(std::move(top)) {}

    // A new request replaces any pending one.
    void ScheduleIncorrectAudio(double delayInMilliseconds);
    void ScheduleResetBadItems(std::function<void()> reset, double delayInMilliseconds);

    void PlayIncorrectAudioClip();
    void PlayCorrectAudioClip();

    void ResetItemBorders(const auto& items) {
        for (auto& item : items) item->RemoveCorrectnessBorders();
    }

private:
    const Held<Element> topElement;
    ScheduledStep incorrectAudioClip, resetBadItems;
};
