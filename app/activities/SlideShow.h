// SlideShow: plays narrated slides of letters and sliders like a film. The segments of a slide move one after
// another, while events have their own times.
//
//     show = Make<SlideShow>(*film, managerId, Data().slides);
//     film->On(VideoPlayerEvents::PlayVideo, [this] { show->Play(); });
#pragma once

#include "app/curriculum/ActivityDataFakeVideo.h"
#include "app/media/FakeVideoPlayerSlide.h"
#include "app/media/FakeVideoPlayerSoundSliderSegment.h"
#include "app/media/VideoPlayerView.h"
#include "engine/sound/SoundClip.h"

class SlideShow : public Kept {
public:
    // Throws if a slide has no segments.
    SlideShow(VideoPlayerView& film, int playerId, const std::vector<VideoSlide>& records);

    float Seconds() const; // the length of the whole show

    void Rewind(); // to the first slide, and waits there
    void Play();   // resumes if paused
    void Pause();
    void Stop();

private:
    struct Segment {
        Held<FakeVideoPlayerSegmentView> view = {};
        Held<FakeVideoPlayerSoundSliderSegment> slider = {}; // the same view if it's a slider
        Asset<SoundClip> voice = {};                         // what this segment says

        float VoiceDelay() const; // the pause before its voice, long enough for it to start moving
    };
    struct Slide {
        Held<FakeVideoPlayerSlide> view;
        Asset<SoundClip> narration;
        std::vector<SlideTimedEvent> timedEvents;
        std::vector<Segment> segments = {};
        float seconds = 0;

        float SecondsAtEnd() const; // the pause before the next slide, long enough for all movement to end
        Held<FakeVideoPlayerSoundSliderSegment> SliderAt(int segmentIndex) const; // null if there's none
    };
    enum class State { Ready, Playing, Paused };
    enum class Purpose { Thumbnail, Show }; // a thumbnail leaves out everything after its first slider

    static Slide Build(const VideoSlide& record, Purpose purpose);
    static Segment NewSegment(SegmentType type);
    static void AddSegment(Slide& slide, const std::vector<VideoSlideSegment>& records, size_t index);

    void After(double seconds, std::function<void()> then);
    void GotoNextSlide();
    void PlaySlide();
    void PlayNextSegment();
    void Animate(const Segment& segment);
    void HandleTimedEvent(const Slide& slide, const SlideTimedEvent& event);
    static void DimAllExcept(const Held<FakeVideoPlayerSoundSliderSegment>& slider, const Slide& slide);

    const int managerId;
    Slide thumbnail;
    std::vector<Slide> slides;
    Slide* currentSlide = nullptr;
    size_t nextSlideIndex = 0, nextSegmentIndex = 0;
    State state = State::Ready;
};
