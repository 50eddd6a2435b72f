#include "app/curriculum/ActivityDataFakeVideo.h"

#include "app/curriculum/PageFields.h"
#include "app/curriculum/ReadType.h"

#include <fmt/core.h>

ACTIVITY(ActivityDataNewLetter)
ACTIVITY(ActivityDataNewSound)
ACTIVITY(ActivityDataSoundSliderModeling)

void VideoSlideSegment::Read(Archive& archive) {
    ReadType(archive, type);
    EACH_FIELD(archive, letters);
    if (letters.empty() && type != SegmentType::Timer) archive.Report("there are no letters");
    independentAudioClip = ReadVoice(archive);
    archive("delay", animationDelay);
    archive("lasts", animationDurationOverride);
    archive("speedsUpAfter", animationSpeedUpTime);
}

void SlideTimedEvent::Read(Archive& archive) {
    ReadType(archive, eventType);
    archive("at", timestamp);
    archive("segment", targetSegmentIndex);
    archive("lasts", animationDuration);
    EACH_FIELD(archive, sfx);
}

void VideoSlide::Read(Archive& archive) {
    audioClip = ReadVoice(archive);
    archive.Enter(Content);
    archive.List(0, [&](size_t) {
        if (FindEnum<SlideTimedEventType>(archive.Type()))
            Field<SlideTimedEvent>::Visit(archive, timedEvents.emplace_back());
        else
            Field<VideoSlideSegment>::Visit(archive, segments.emplace_back());
    });
    archive.Leave();
    for (auto& event : timedEvents) {
        // The player may add a wait before the first segment, and events count it as one. So the index of a
        // slider whose handle appears may be one too high here.
        if (event.eventType == SlideTimedEventType::ShowHandle) continue;
        if (event.targetSegmentIndex >= int(segments.size()))
            archive.Report(fmt::format("there is no segment {}", event.targetSegmentIndex));
    }
}

void ActivityDataFakeVideo::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("skipButton", hasSkipButton);
    archive(Content, slides);
    if (slides.empty()) archive.Report("there are no slides");
    for (auto& slide : slides)
        for (auto& segment : slide.segments) textsForChild.push_back(segment.letters);
}
