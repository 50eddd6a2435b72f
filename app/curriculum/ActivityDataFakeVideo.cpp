#include "app/curriculum/ActivityDataFakeVideo.h"

#include "app/curriculum/PageFields.h"
#include "app/curriculum/ReadType.h"

ACTIVITY(ActivityDataNewLetter)
ACTIVITY(ActivityDataNewSound)
ACTIVITY(ActivityDataSoundSliderModeling)

void VideoSlideSegment::Read(Archive& archive) {
    ReadType(archive, type);
    EACH_FIELD(archive, letters);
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
}

void ActivityDataFakeVideo::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("skipButton", hasSkipButton);
    archive(Content, slides);
    for (auto& slide : slides)
        for (auto& segment : slide.segments) textsForChild.push_back(segment.letters);
}
