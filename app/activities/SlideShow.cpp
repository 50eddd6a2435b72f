#include "app/activities/SlideShow.h"

#include "app/media/FakeVideoPlayerLetterSegment.h"
#include "app/media/FakeVideoPlayerTimerSegment.h"
#include "app/media/SoundButtonData.h"

using Events = VideoPlayerEvents;

static constexpr int ShowTweenId = FakeVideoPlayerSegmentView::FakeVideoTweenId;

// In seconds. Animations start slightly before their sounds.
static constexpr float AnimationStartTimeOffset = -0.1f;
static constexpr float SlideDelayStart = 0.25f, SlideDelayEnd = 0.25f, IndependentAudioClipDelay = 0.25f,
                       FinalSlideDelay = 0.5f;

static Asset<SoundClip> ClipAt(const std::string& path) {
    return path.empty() ? Asset<SoundClip>() : Resources::Load<SoundClip>(path);
}

static float LengthOf(const Asset<SoundClip>& clip) { return clip ? float(clip->Length()) : 0; }

// --- Building the slides ---

SlideShow::SlideShow(VideoPlayerView& film, int playerId, const std::vector<VideoSlide>& records)
    : managerId(playerId) {
    static const VideoSlide nothing;
    thumbnail = Build(records.empty() ? nothing : records.front(), true);
    thumbnail.view->Top()->SetTakesHitsInTree(false); // a tap on its slider should open the show
    film.AddElementToThumbnail(thumbnail.view->Top());
    for (const VideoSlide& record : records)
        film.AddElementToVideo(slides.emplace_back(Build(record, false)).view->Top());
}

auto SlideShow::NewSegment(SegmentType type) -> Segment {
    if (type == SegmentType::Timer) return {FakeVideoPlayerTimerSegment::Instantiate()};
    if (type != SegmentType::SoundSlider)
        return {FakeVideoPlayerLetterSegment::Instantiate(type == SegmentType::LetterEmphasis)};
    auto slider = FakeVideoPlayerSoundSliderSegment::Instantiate();
    return {slider, slider};
}

auto SlideShow::Build(const VideoSlide& record, bool isStill) -> Slide {
    if (record.segments.empty())
        throw std::invalid_argument(
            "Cannot build a fake video slide without segments, double check your data");
    Slide slide{FakeVideoPlayerSlide::Instantiate(isStill), ClipAt(record.audioClip), record.timedEvents};
    // If the first segment has its own voice, it waits for the slide's narration. Events count this wait as a
    // segment.
    std::vector<VideoSlideSegment> segments = record.segments;
    if (!segments.front().independentAudioClip.empty())
        segments.insert(segments.begin(), {.type = SegmentType::Timer});

    slide.seconds = LengthOf(slide.narration);
    for (size_t i = 0; i < segments.size(); ++i) {
        Segment segment = NewSegment(segments[i].type);
        segment.voice = ClipAt(segments[i].independentAudioClip);
        SetData(segment, segments, i, slide.seconds);
        slide.view->Add(segment.view->Top());
        if (segment.slider) slide.view->AddContainsSoundSlidersClass();
        slide.segments.push_back(segment);
        if (isStill && segment.slider) break;
    }
    slide.seconds += SlideDelayStart + slide.SecondsAtEnd();
    return slide;
}

// Each segment lasts until the next one begins, or for the length of its own voice clip.
void SlideShow::SetData(const Segment& segment, const std::vector<VideoSlideSegment>& all, size_t index,
                        float& slideSeconds) {
    const VideoSlideSegment& record = all[index];
    const bool isLast = index + 1 == all.size() || !all[index + 1].independentAudioClip.empty();
    float end = segment.voice ? LengthOf(segment.voice)
                : isLast      ? slideSeconds
                              : all[index + 1].animationDelay + AnimationStartTimeOffset;
    if (record.animationDurationOverride > 0) end = record.animationDelay + record.animationDurationOverride;
    const float duration = end - record.animationDelay;
    const bool waits = segment.voice || index == 0;
    const float delay = waits ? record.animationDelay + AnimationStartTimeOffset : 0;
    segment.view->SetData(SoundButtonData::ParseWithMarkers(record.letters),
                          {.duration = std::max(duration, 0.f),
                           .delay = std::max(delay, 0.f),
                           .speedUpTime = std::max(record.animationSpeedUpTime - record.animationDelay, 0.f),
                           .speaks = bool(segment.voice)});

    if (segment.voice)
        slideSeconds += std::max(IndependentAudioClipDelay, segment.view->SecondsAroundVoice()) + end;
    else
        slideSeconds = std::max(slideSeconds, end);
}

float SlideShow::Slide::SecondsAtEnd() const {
    return std::max(SlideDelayEnd, segments.back().view->SecondsAroundVoice());
}

float SlideShow::Seconds() const {
    float all = FinalSlideDelay;
    for (const Slide& each : slides) all += each.seconds;
    return all;
}

// --- Playing the slides ---

void SlideShow::Rewind() {
    Stop();
    for (const Slide& each : slides) {
        each.view->Hide();
        for (const Segment& segment : each.segments) {
            segment.view->Reset();
            if (segment.slider) segment.slider->HideHandle();
        }
        // A handle due at second 0 is visible from the start, as in the thumbnail.
        for (const SlideTimedEvent& event : each.timedEvents)
            if (event.eventType == SlideTimedEventType::ShowHandle && event.timestamp == 0)
                HandleTimedEvent(each, event);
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
    slide = nullptr;
    nextSlide = 0;
}

void SlideShow::After(double seconds, std::function<void()> then) {
    Tweens::After(seconds, std::move(then)).SetId(ShowTweenId).SetOwner(*this);
}

void SlideShow::GotoNextSlide() {
    if (nextSlide == slides.size())
        return After(FinalSlideDelay, [this] { Events::VideoFinished(managerId); });
    if (slide) slide->view->Hide();
    slide = &slides[nextSlide++];
    slide->view->Show();
    After(SlideDelayStart, [this] { PlaySlide(); });
}

void SlideShow::PlaySlide() {
    for (const SlideTimedEvent& event : slide->timedEvents)
        After(event.timestamp, [this, event] { HandleTimedEvent(*slide, event); });
    if (slide->narration) Events::FakeVideoAudioClipSet(managerId, slide->narration);
    nextSegment = 0;
    PlayNextSegment();
}

void SlideShow::PlayNextSegment() {
    if (nextSegment == slide->segments.size())
        return After(slide->SecondsAtEnd(), [this] { GotoNextSlide(); });
    const Segment& segment = slide->segments[nextSegment++];
    if (!segment.voice) return Animate(segment);
    const float ahead = segment.view->SecondsAroundVoice(), wait = std::max(IndependentAudioClipDelay, ahead);
    After(wait - ahead, [this, segment] { Animate(segment); });
    After(wait, [this, segment] { Events::FakeVideoAudioClipSet(managerId, segment.voice); });
}

void SlideShow::Animate(const Segment& segment) {
    auto reset = [view = Ref<FakeVideoPlayerSegmentView>(segment.view), isSlider = bool(segment.slider)] {
        if (!isSlider) view->Reset();
    };
    segment.view->Animate(
        {.onAnimationComplete = reset, .onTimerComplete = [this] { PlayNextSegment(); }, .onStart = reset});
}

void SlideShow::HandleTimedEvent(const Slide& on, const SlideTimedEvent& event) {
    using enum SlideTimedEventType;
    const auto index = size_t(event.targetSegmentIndex);
    const auto target = index < on.segments.size() ? on.segments[index].slider : nullptr;
    const bool isJudged = event.eventType == ShowCorrectFeedback || event.eventType == ShowIncorrectFeedback;
    if (auto sound = isJudged ? ClipAt(event.sfx) : nullptr) Events::FakeVideoSfxPlay(managerId, sound);
    if (!target) return;

    if (isJudged) target->ShowFeedback(event.eventType == ShowCorrectFeedback, ShowTweenId);
    if (event.eventType == ReanimateSegment) target->Reanimate(event.animationDuration);
    if (event.eventType == ShowHandle) target->ShowHandleWithTutorialHand();
    if (event.eventType == HideHandle) target->HideHandle();
    if (event.eventType != PulseSlider && event.eventType != FocusSegment) return;

    for (const Segment& each : on.segments) {
        if (!each.slider) continue;
        if (event.eventType == FocusSegment) each.slider->ResetProgress();
        if (each.slider == target)
            target->Undim();
        else
            each.slider->Dim();
    }
    if (event.eventType == PulseSlider) target->Pulse({});
}
