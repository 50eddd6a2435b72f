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
    ReadMixedContent(archive, [&] {
        if (FindEnum<SlideTimedEventType>(archive.Type()))
            Field<SlideTimedEvent>::Visit(archive, timedEvents.emplace_back());
        else
            Field<VideoSlideSegment>::Visit(archive, segments.emplace_back());
    });
    // If the first segment has its own voice, the player counts the wait before it as segment 0.
    const bool startsWithWait = !segments.empty() && !segments.front().independentAudioClip.empty();
    const int segmentCount = int(segments.size()) + (startsWithWait ? 1 : 0);
    for (auto& event : timedEvents)
        if (event.targetSegmentIndex >= segmentCount)
            archive.Report(fmt::format("there is no segment {}", event.targetSegmentIndex));
}

void ActivityDataFakeVideo::Read(Archive& archive) {
    ActivityData::Read(archive);
    archive("skipButton", hasSkipButton);
    archive(Content, slides);
    if (slides.empty()) archive.Report("there are no slides");
    for (auto& slide : slides)
        for (auto& segment : slide.segments) textsForChild.push_back(segment.letters);
}
