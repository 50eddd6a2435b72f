#include "app/media/DragAndDropActivityHandler.h"

#include "app/media/SoundFileType.h"
#include "app/qvui/events/LessonEvents.h"

void DragAndDropActivityHandler::ScheduleIncorrectAudio(double delay) {
    incorrectAudioClip.Cancel();
    incorrectAudioClip = topElement->Schedule(*this, [this] { PlayIncorrectAudioClip(); }, delay);
}

void DragAndDropActivityHandler::ScheduleResetBadItems(std::function<void()> reset, double delay) {
    resetBadItems.Cancel();
    resetBadItems = topElement->Schedule(*this, std::move(reset), delay);
}

void DragAndDropActivityHandler::PlayIncorrectAudioClip() {
    LessonEvents::PlayOneShot(SoundFileType::SfxIncorrect);
    LessonEvents::HapticRequested(LessonHapticType::Warning);
}

void DragAndDropActivityHandler::PlayCorrectAudioClip() {
    LessonEvents::PlayOneShot(SoundFileType::SfxCorrect);
    LessonEvents::HapticRequested(LessonHapticType::Success);
}
