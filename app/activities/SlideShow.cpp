#include "app/activities/SlideShow.h"

#include "app/media/FakeVideoPlayerLetterSegment.h"
#include "app/media/FakeVideoPlayerTimerSegment.h"
#include "app/media/SoundButtonData.h"

using Events = VideoPlayerEvents;

// The id of all tweens in the show, through which Play, Pause and Stop affect them all.
static constexpr int ShowTweenId = FakeVideoPlayerSegmentView::FakeVideoTweenId;

static constexpr const char* NoSegmentsError =
    "Cannot build a fake video slide without segments, double check your data";

// In seconds. Segments start to move slightly before their sounds.
static constexpr float AnimationStartTimeOffset = -0.1f;
static constexpr float SlideDelayStart = 0.25f, SlideDelayEnd = 0.25f, IndependentAudioClipDelay = 0.25f,
                       FinalSlideDelay = 0.5f;

static Asset<SoundClip> ClipAt(const std::string& path) {
    return path.empty() ? Asset<SoundClip>() : Resources::Load<SoundClip>(path);
}

static float LengthOf(const Asset<SoundClip>& clip) { return clip ? float(clip->Length()) : 0; }

// --- Building the slides ---

SlideShow::SlideShow(VideoPlayerView& film, int managerId, const std::vector<VideoSlide>& records)
    : managerId(managerId) {
    if (records.empty()) throw std::invalid_argument(NoSegmentsError);
    thumbnail = Build(records.front(), Purpose::Thumbnail);
    thumbnail.view->Top()->SetTakesHitsInTree(false); // a tap on its slider should open the show
    film.AddElementToThumbnail(thumbnail.view->Top());
    for (const VideoSlide& record : records) {
        slides.push_back(Build(record, Purpose::Show));
        film.AddElementToVideo(slides.back().view->Top());
    }
}

auto SlideShow::NewSegment(SegmentType type) -> Segment {
    if (type == SegmentType::Timer) return {FakeVideoPlayerTimerSegment::Instantiate()};
    if (type != SegmentType::SoundSlider)
        return {FakeVideoPlayerLetterSegment::Instantiate(type == SegmentType::LetterEmphasis)};
    auto slider = FakeVideoPlayerSoundSliderSegment::Instantiate();
    return {slider, slider};
}

// If a slide's first segment has its own voice, it waits for the slide's narration. A timer segment in front
// of it stands for that wait. Timed events refer to segments by index, and they count the timer as segment 0.
static std::vector<VideoSlideSegment> SegmentsWithTimer(const VideoSlide& record) {
    std::vector<VideoSlideSegment> segments = record.segments;
    if (!segments.front().independentAudioClip.empty())
        segments.insert(segments.begin(), {.type = SegmentType::Timer});
    return segments;
}

auto SlideShow::Build(const VideoSlide& record, Purpose purpose) -> Slide {
    if (record.segments.empty()) throw std::invalid_argument(NoSegmentsError);
    const bool isThumbnail = purpose == Purpose::Thumbnail;
    Slide slide{.view = FakeVideoPlayerSlide::Instantiate(isThumbnail),
                .narration = ClipAt(record.audioClip),
                .timedEvents = record.timedEvents};
    slide.seconds = LengthOf(slide.narration);
    const std::vector<VideoSlideSegment> segments = SegmentsWithTimer(record);
    for (size_t i = 0; i < segments.size(); ++i) {
        AddSegment(slide, segments, i); // also extends slide.seconds if the segment needs more time
        const bool isSlider = bool(slide.segments.back().slider);
        if (isThumbnail && isSlider) break; // a thumbnail ends with its first slider
    }
    slide.seconds += SlideDelayStart + slide.SecondsAtEnd();
    return slide;
}

// All times in a segment's record count from the start of its sound: its own voice clip or, without one, the
// slide's narration. So do the results of these two functions.

static float StartTimeOf(const VideoSlideSegment& record) {
    return record.animationDelay + AnimationStartTimeOffset;
}

static float EndTimeOf(const std::vector<VideoSlideSegment>& records, size_t index,
                       const Asset<SoundClip>& voice, float slideSeconds) {
    const VideoSlideSegment& record = records[index];
    if (record.animationDurationOverride > 0) return record.animationDelay + record.animationDurationOverride;
    if (voice) return LengthOf(voice);
    const bool isLast = index + 1 == records.size();
    if (isLast) return slideSeconds;
    // If the next segment has its own voice, it waits for the narration, and this one can last until then.
    const VideoSlideSegment& next = records[index + 1];
    const bool nextHasVoice = !next.independentAudioClip.empty();
    return nextHasVoice ? slideSeconds : StartTimeOf(next);
}

void SlideShow::AddSegment(Slide& slide, const std::vector<VideoSlideSegment>& records, size_t index) {
    const VideoSlideSegment& record = records[index];
    Segment segment = NewSegment(record.type);
    segment.voice = ClipAt(record.independentAudioClip);

    const float endTime = EndTimeOf(records, index, segment.voice, slide.seconds);
    const bool startsAfterPrevious = index > 0 && !segment.voice; // without waiting for a sound
    const float delay = startsAfterPrevious ? 0 : StartTimeOf(record);
    segment.view->SetData(SoundButtonData::ParseWithMarkers(record.letters),
                          {.duration = std::max(endTime - record.animationDelay, 0.f),
                           .delay = std::max(delay, 0.f),
                           // The view counts this from the start of its movement, not of its sound.
                           .speedUpTime = std::max(record.animationSpeedUpTime - record.animationDelay, 0.f),
                           .speaks = bool(segment.voice)});
    if (segment.voice)
        slide.seconds += segment.VoiceDelay() + endTime; // the voice starts when everything before it is over
    else
        slide.seconds = std::max(slide.seconds, endTime); // the segment moves during the slide's narration

    slide.view->Add(segment.view->Top());
    if (segment.slider) slide.view->AddContainsSoundSlidersClass();
    slide.segments.push_back(segment);
}

float SlideShow::Segment::VoiceDelay() const {
    return std::max(IndependentAudioClipDelay, view->SecondsOnEachSideOfVoice());
}

float SlideShow::Slide::SecondsAtEnd() const {
    return std::max(SlideDelayEnd, segments.back().view->SecondsOnEachSideOfVoice());
}

auto SlideShow::Slide::SliderAt(int segmentIndex) const -> Held<FakeVideoPlayerSoundSliderSegment> {
    if (segmentIndex < 0 || segmentIndex >= int(segments.size())) return nullptr;
    return segments[size_t(segmentIndex)].slider;
}

float SlideShow::Seconds() const {
    float total = FinalSlideDelay;
    for (const Slide& slide : slides) total += slide.seconds;
    return total;
}

// --- Playing the slides ---

void SlideShow::Rewind() {
    Stop();
    for (const Slide& slide : slides) {
        slide.view->Hide();
        for (const Segment& segment : slide.segments) {
            segment.view->Reset();
            if (segment.slider) segment.slider->HideHandle();
        }
        // A handle due at second 0 is visible from the start, as in the thumbnail.
        for (const SlideTimedEvent& event : slide.timedEvents)
            if (event.eventType == SlideTimedEventType::ShowHandle && event.timestamp == 0)
                HandleTimedEvent(slide, event);
    }
    slides.front().view->Show();
}

void SlideShow::Play() {
    if (state == State::Paused) Tweens::Resume(ShowTweenId);
    if (state == State::Ready) After(SlideDelayEnd, [this] { GotoNextSlide(); });
    state = State::Playing;
}

void SlideShow::Pause() {
    if (state != State::Playing) return;
    state = State::Paused;
    Tweens::Pause(ShowTweenId);
}

void SlideShow::Stop() {
    Tweens::Stop(TweenId(ShowTweenId));
    state = State::Ready;
    currentSlide = nullptr;
    nextSlideIndex = 0;
}

void SlideShow::After(double seconds, std::function<void()> then) {
    Tweens::After(seconds, std::move(then)).SetId(ShowTweenId).SetOwner(*this);
}

void SlideShow::GotoNextSlide() {
    if (nextSlideIndex == slides.size())
        return After(FinalSlideDelay, [this] { Events::VideoFinished(managerId); });
    if (currentSlide) currentSlide->view->Hide();
    currentSlide = &slides[nextSlideIndex];
    ++nextSlideIndex;
    currentSlide->view->Show();
    After(SlideDelayStart, [this] { PlaySlide(); });
}

void SlideShow::PlaySlide() {
    for (const SlideTimedEvent& event : currentSlide->timedEvents)
        After(event.timestamp, [this, event] { HandleTimedEvent(*currentSlide, event); });
    if (currentSlide->narration) Events::FakeVideoAudioClipSet(managerId, currentSlide->narration);
    nextSegmentIndex = 0;
    PlayNextSegment();
}

void SlideShow::PlayNextSegment() {
    if (nextSegmentIndex == currentSlide->segments.size())
        return After(currentSlide->SecondsAtEnd(), [this] { GotoNextSlide(); });
    const Segment& segment = currentSlide->segments[nextSegmentIndex];
    ++nextSegmentIndex;
    if (!segment.voice) return Animate(segment);
    // Emphasized letters grow before their voice starts, and shrink after it ends.
    const float voiceDelay = segment.VoiceDelay();
    const float animationDelay = voiceDelay - segment.view->SecondsOnEachSideOfVoice();
    After(animationDelay, [this, segment] { Animate(segment); });
    After(voiceDelay, [this, segment] { Events::FakeVideoAudioClipSet(managerId, segment.voice); });
}

void SlideShow::Animate(const Segment& segment) {
    FakeVideoPlayerSegmentView::Callbacks callbacks;
    // The next segment starts when this one's time is up, even if its letters are still shrinking.
    callbacks.onTimerComplete = [this] { PlayNextSegment(); };
    // Letters start and end at their normal size. A slider keeps its progress.
    if (!segment.slider) {
        const auto reset = [view = Ref<FakeVideoPlayerSegmentView>(segment.view)] { view->Reset(); };
        callbacks.onStart = reset;
        callbacks.onAnimationComplete = reset;
    }
    segment.view->Animate(callbacks);
}

void SlideShow::HandleTimedEvent(const Slide& slide, const SlideTimedEvent& event) {
    using enum SlideTimedEventType;
    const bool isFeedback =
        event.eventType == ShowCorrectFeedback || event.eventType == ShowIncorrectFeedback;
    const auto sound = isFeedback ? ClipAt(event.sfx) : nullptr;
    if (sound) Events::FakeVideoSfxPlay(managerId, sound);

    const auto slider = slide.SliderAt(event.targetSegmentIndex);
    if (!slider) return;
    switch (event.eventType) {
    case ShowCorrectFeedback:
    case ShowIncorrectFeedback:
        return slider->ShowFeedback(/*isCorrect*/ event.eventType == ShowCorrectFeedback, ShowTweenId);
    case ReanimateSegment:
        return slider->Reanimate(event.animationDuration);
    case ShowHandle:
        return slider->ShowHandleWithTutorialHand();
    case HideHandle:
        return slider->HideHandle();
    case PulseSlider:
        DimAllExcept(slider, slide);
        return slider->Pulse();
    case FocusSegment:
        ResetAllSliders(slide);
        return DimAllExcept(slider, slide);
    }
}

void SlideShow::ResetAllSliders(const Slide& slide) {
    for (const Segment& segment : slide.segments)
        if (segment.slider) segment.slider->ResetProgress();
}

void SlideShow::DimAllExcept(const Held<FakeVideoPlayerSoundSliderSegment>& slider, const Slide& slide) {
    for (const Segment& segment : slide.segments) {
        if (!segment.slider) continue;
        if (segment.slider == slider)
            segment.slider->Undim();
        else
            segment.slider->Dim();
    }
}
