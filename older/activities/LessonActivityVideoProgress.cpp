#include "older/activities/LessonActivityVideoProgress.h"

#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/canvas/CanvasSlider.h"

COMPONENT(LessonActivityVideoProgress)

void LessonActivityVideoProgress::Created() {
    On(VideoPlayerEvents::VideoProgress,
       [this](float progress) { GetObject()->Get<CanvasSlider>()->SetValueWithoutEvent(progress); });
}
