// ActivityDataFakeVideo: a slide show that looks like a video.
#pragma once

#include "app/curriculum/ActivityData.h"
#include "app/media/GraphemeData.h"

ENUM(SegmentType, LetterEmphasis, LetterGrapheme, SoundSlider, Timer)
ENUM(SlideTimedEventType, PulseSlider, ReanimateSegment, ShowIncorrectFeedback, ShowCorrectFeedback,
     FocusSegment, ShowHandle, HideHandle)

struct VideoSlideSegment {
    SegmentType type = SegmentType::LetterEmphasis;
    std::string letters;                 // uses SoundButtonData markup
    float animationDelay = 0;            // in seconds, like all times here
    float animationDurationOverride = 0; // if above 0, how long the animation lasts
    float animationSpeedUpTime = 0;      // if above 0, when a slider starts to move twice as fast
    std::string independentAudioClip;    // the segment's own voice, if the slide's doesn't cover it

    void Read(Archive& archive);
};

struct SlideTimedEvent {
    float timestamp = 0; // from the start of the slide
    SlideTimedEventType eventType = SlideTimedEventType::PulseSlider;
    int targetSegmentIndex = -1; // only sound sliders respond to events
    float animationDuration = 0; // only for ReanimateSegment
    std::string sfx;             // only for feedback

    void Read(Archive& archive);
};

struct VideoSlide {
    std::string audioClip;
    std::vector<VideoSlideSegment> segments;
    std::vector<SlideTimedEvent> timedEvents;

    void Read(Archive& archive);
};

struct ActivityDataFakeVideo : ActivityData {
    std::vector<VideoSlide> slides;
    bool hasSkipButton = true;

    explicit ActivityDataFakeVideo(ActivityType kind) : ActivityData(kind, /*needsInput*/ true) {}
    void Read(Archive& archive) override;
};

using ActivityDataNewLetter = ActivityDataOfKind<ActivityType::NewLetter, ActivityDataFakeVideo>;
using ActivityDataNewSound = ActivityDataOfKind<ActivityType::NewSound, ActivityDataFakeVideo>;
using ActivityDataSoundSliderModeling =
    ActivityDataOfKind<ActivityType::SoundSliderModeling, ActivityDataFakeVideo>;
