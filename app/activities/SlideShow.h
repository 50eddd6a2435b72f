// SlideShow: plays narrated slides of letters and sliders like a film. The segments of a slide move one after
// another. Its timed events happen independently of them.
//
//     slideShow = Make<SlideShow>(*film, managerId, Data().slides);
//     film->On(VideoPlayerEvents::PlayVideo, [this] { slideShow->Play(); });
#pragma once

#include "app/curriculum/ActivityDataFakeVideo.h"
#include "app/media/FakeVideoPlayerSlide.h"
#include "app/media/FakeVideoPlayerSoundSliderSegment.h"
#include "app/media/VideoPlayerView.h"
#include "engine/sound/SoundClip.h"

class SlideShow : public Kept {
public:
    // Throws if a slide has no segments. `managerId` is the film's id in VideoPlayerEvents.
    SlideShow(VideoPlayerView& film, int managerId, const std::vector<VideoSlide>& records);

    float Seconds() const; // the length of the whole show

    void Rewind(); // to the first slide, and waits there
    void Play();   // resumes if paused
    void Pause();
    void Stop(); // leaves the slides as they are; call Rewind before playing them again

private:
    struct Segment {
        Held<FakeVideoPlayerSegmentView> view = {};
        Held<FakeVideoPlayerSoundSliderSegment> slider = {}; // the same view, or null if it isn't a slider
        Asset<SoundClip> voice = {}; // the segment's own clip; without one, it moves to the slide's narration

        float VoiceDelay() const; // the pause before the voice, in which letters already start to grow
    };
    struct Slide {
        Held<FakeVideoPlayerSlide> view;
        Asset<SoundClip> narration;
        std::vector<SlideTimedEvent> timedEvents;
        std::vector<Segment> segments = {};
        float seconds = 0; // its length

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
    static void ResetAllSliders(const Slide& slide);
    static void DimAllExcept(const Held<FakeVideoPlayerSoundSliderSegment>& slider, const Slide& slide);

    const int managerId;
    Slide thumbnail; // the still slide that the child taps to open the show
    std::vector<Slide> slides;
    Slide* currentSlide = nullptr;
    size_t nextSlideIndex = 0, nextSegmentIndex = 0;
    State state = State::Ready;
};
