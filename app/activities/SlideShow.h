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
    };
    struct Slide {
        Held<FakeVideoPlayerSlide> view;
        Asset<SoundClip> narration;
        std::vector<SlideTimedEvent> timedEvents;
        std::vector<Segment> segments = {};
        float seconds = 0;

        float SecondsAtEnd() const; // the pause before the next slide, long enough for all movement to end
    };
    enum class State { Ready, Playing, Paused };

    // A still slide leaves out everything after its first slider.
    static Slide Build(const VideoSlide& record, bool isStill);
    static Segment NewSegment(SegmentType type);
    static void SetData(const Segment& segment, const std::vector<VideoSlideSegment>& all, size_t index,
                        float& slideSeconds);

    void After(double seconds, std::function<void()> then);
    void GotoNextSlide();
    void PlaySlide();
    void PlayNextSegment();
    void Animate(const Segment& segment);
    void HandleTimedEvent(const Slide& on, const SlideTimedEvent& event);

    const int managerId;
    Slide thumbnail;
    std::vector<Slide> slides;
    size_t nextSlide = 0, nextSegment = 0;
    Slide* slide = nullptr; // the one being shown
    State state = State::Ready;
};
