#include "engine/motion/Tween.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

namespace {
std::vector<std::shared_ptr<TweenState>> running;

void Advance(TweenState& tween) {
    if (tween.hasEnded || tween.isPart) return;
    if (tween.owner.IsGone()) {
        tween.End();
        return;
    }
    if (tween.isPaused) return;
    const bool isNew = tween.madeInFrame == Clock::FrameNumber(); // its time starts with the next frame
    if (!isNew) tween.time += tween.isUnscaled ? Clock::UnscaledFrameLength() : Clock::FrameLength();
    try {
        tween.GoTo(tween.time);
    } catch (...) {
        ReportCaughtError();
        tween.End();
    }
    if (tween.owner.IsGone() || tween.IsComplete()) tween.End();
}

// Ended tweens leave the list before their callbacks are released, since objects held by callbacks may stop
// other tweens when destroyed.
void RemoveEnded() {
    std::vector<std::shared_ptr<TweenState>> ended;
    for (auto& tween : running)
        if (tween->hasEnded && !tween->isPart) ended.push_back(tween); // a sequence releases its own parts
    std::erase_if(running, [](const auto& tween) { return tween->hasEnded || tween->isPart; });
    for (auto& tween : ended) tween->Release();
}

void AdvanceAll() {
    // Tweens created in this loop start in this frame, too. But if they keep creating others, the rest has to
    // wait, or this frame might never end.
    const size_t maxCount = running.size() + 1000;
    for (size_t i = 0; i < running.size() && i < maxCount; ++i) {
        const std::shared_ptr<TweenState> tween = running[i];
        Advance(*tween);
    }
    RemoveEnded();
}
const StepHook advanceAll(Step::Motion, &AdvanceAll);

// When the app closes, tweens end without calling back.
void DiscardAll() {
    for (auto& tween : std::exchange(running, {})) {
        tween->hasEnded = true;
        tween->Release();
    }
}
const StepHook discardAll(Step::Close, &DiscardAll);

class CallTween : public TweenState {
public:
    explicit CallTween(std::function<void()> c) : TweenState(0, Ease::Linear), callback(std::move(c)) {}
    void Release() override {
        TweenState::Release();
        callback = nullptr;
    }

private:
    void Show(double) override { Guarded(callback); }
    void ShowStart() override {}
    std::function<void()> callback;
};

class SequenceTween : public TweenState {
public:
    SequenceTween() : TweenState(0, Ease::Linear) {}

    void Add(double begin, const std::shared_ptr<TweenState>& tween) {
        tween->isPart = true;
        tween->loops = std::max(tween->loops, 1); // an endless one would block everything after it
        // The new part goes after all that begin at the same time or earlier.
        const auto next = std::ranges::upper_bound(parts, begin, {}, &Part::begin);
        parts.insert(next, {begin, tween});
        lastBegin = begin;
        length = std::max(length, begin + tween->WholeLength());
    }
    void End() override {
        TweenState::End();
        for (auto& part : parts) part.tween->End();
    }
    void Release() override {
        TweenState::Release();
        for (auto& part : parts) part.tween->Release();
    }

    double lastBegin = 0; // when the most recently added part starts

private:
    struct Part {
        double begin;
        std::shared_ptr<TweenState> tween;
    };

    void Show(double progress) override {
        const double previous = position;
        position = progress * length;
        if (position >= previous)
            ShowForwards();
        else
            ShowBackwards();
    }
    // A part's callback may end the sequence.
    void ShowForwards() {
        for (size_t i = 0; i < parts.size() && !hasEnded; ++i) {
            const Part& part = parts[i];
            if (part.begin > position + Clock::Tolerance) break;
            part.tween->GoTo(position - part.begin);
        }
    }
    // Last to first, so that a value several parts change ends up as the earliest of them sets it.
    void ShowBackwards() {
        for (size_t i = parts.size(); i > 0 && !hasEnded; --i) {
            const Part& part = parts[i - 1];
            part.tween->GoTo(position - part.begin);
        }
    }
    void ShowStart() override {
        for (size_t i = parts.size(); i > 0; --i) parts[i - 1].tween->Rewind();
        position = 0;
    }

    std::vector<Part> parts; // sorted by start time
    double position = 0;     // in seconds
};

// Calls the action for each tween that runs on its own, except those it creates.
template <class Action> void ForEachActive(Action action) {
    const size_t count = running.size();
    for (size_t i = 0; i < count; ++i) {
        const std::shared_ptr<TweenState> tween = running[i];
        if (!tween->hasEnded && !tween->isPart) action(*tween);
    }
}
} // namespace

Tween& Tween::SetEase(Ease ease) {
    state->ease = std::move(ease);
    return *this;
}
Tween& Tween::SetDelay(double seconds) {
    state->delay = seconds;
    return *this;
}
Tween& Tween::SetLoops(int times, Loop kind) {
    state->loops = times;
    state->isBackAndForth = kind == Loop::BackAndForth;
    return *this;
}
Tween& Tween::SetId(TweenId id) {
    state->id = std::move(id.text);
    return *this;
}
Tween& Tween::SetOwner(Owner owner) {
    state->owner = std::move(owner);
    return *this;
}
Tween& Tween::SetUnscaled() {
    state->isUnscaled = true;
    return *this;
}
Tween& Tween::StartAt(double seconds) {
    state->time = seconds;
    return *this;
}
Tween& Tween::OnStart(std::function<void()> callback) {
    state->onStart = std::move(callback);
    return *this;
}
Tween& Tween::OnStep(std::function<void()> callback) {
    state->onStep = std::move(callback);
    return *this;
}
Tween& Tween::OnComplete(std::function<void()> callback) {
    state->onComplete = std::move(callback);
    return *this;
}
Tween& Tween::OnEnd(std::function<void()> callback) {
    state->onEnd = std::move(callback);
    return *this;
}

bool Tween::IsActive() const { return state && !state->hasEnded && !state->owner.IsGone(); }
void Tween::Stop() const {
    if (IsActive()) state->End();
}
void Tween::Complete() const {
    if (IsActive()) state->Complete();
}
void Tween::Pause() const {
    if (state) state->isPaused = true;
}
void Tween::Resume() const {
    if (state) state->isPaused = false;
}
void Tween::Rewind() const {
    if (!IsActive()) return;
    state->Rewind();
    state->time = 0;
    state->isPaused = true;
}

// Takes a copy, since the original may be gone before the wait is over.
static Task<> WaitFor(Tween tween, CancellationToken token) {
    if (!tween.IsActive()) co_return;
    const HandlerId stopHandler = token.OnCancel([tween] { tween.Stop(); });
    co_await Until([tween, token] { return !tween.IsActive() || token.IsCancelled(); });
    token.Remove(stopHandler);
    token.ThrowIfCancelled();
}
Task<> Tween::Ended(CancellationToken token) const { return WaitFor(*this, std::move(token)); }

static SequenceTween& SequenceOf(const std::shared_ptr<TweenState>& state) {
    return static_cast<SequenceTween&>(*state);
}
Sequence::Sequence() : Tween(Tweens::Run(std::make_shared<SequenceTween>())) {}
Sequence& Sequence::Then(const Tween& tween) { return At(state->length, tween); }
Sequence& Sequence::With(const Tween& tween) { return At(SequenceOf(state).lastBegin, tween); }
Sequence& Sequence::At(double seconds, const Tween& tween) {
    SequenceOf(state).Add(seconds, tween.state);
    return *this;
}
Sequence& Sequence::Wait(double seconds) {
    state->length += seconds;
    return *this;
}
Sequence& Sequence::Call(std::function<void()> callback) {
    return CallAt(state->length, std::move(callback));
}
Sequence& Sequence::CallAt(double seconds, std::function<void()> callback) {
    SequenceOf(state).Add(seconds, std::make_shared<CallTween>(std::move(callback)));
    return *this;
}

Tween Tweens::Run(std::shared_ptr<TweenState> state) {
    state->madeInFrame = Clock::FrameNumber();
    running.push_back(state);
    return Tween(std::move(state));
}

Tween Tweens::After(double seconds, std::function<void()> callback) {
    return Run(std::make_shared<CallTween>(std::move(callback))).SetDelay(seconds);
}

// The curve goes from 0 to alternating sides and back to 0.
Ease Tweens::ShakeCurve(double seconds, int swingsPerSecond, float randomness) {
    const int swings = std::max(2, int(seconds * swingsPerSecond));
    std::vector<CurveKey> keys{{0, 0}};
    for (int i = 1; i < swings; ++i) {
        const float time = float(i) / float(swings);
        const float angle = Random::Range(-randomness, randomness); // in degrees
        const float distance = std::cos(angle * Radians);
        const bool isForward = i % 2 == 1;
        keys.push_back({time, isForward ? distance : -distance});
    }
    keys.push_back({1, 0});
    return Curve(std::move(keys));
}

void Tweens::Stop(const Owner& owner) {
    ForEachActive([&](TweenState& tween) {
        if (tween.owner == owner) tween.End();
    });
}
void Tweens::Stop(const TweenId& id) {
    ForEachActive([&](TweenState& tween) {
        if (tween.id == id.text) tween.End();
    });
}
void Tweens::Stop(const Owner& owner, const TweenId& id) {
    ForEachActive([&](TweenState& tween) {
        if (tween.owner == owner && tween.id == id.text) tween.End();
    });
}
void Tweens::StopAll() {
    ForEachActive([](TweenState& tween) { tween.End(); });
}
void Tweens::Complete(const Owner& owner) {
    ForEachActive([&](TweenState& tween) {
        if (tween.owner == owner) tween.Complete();
    });
}
void Tweens::Pause(const TweenId& id) {
    ForEachActive([&](TweenState& tween) {
        if (tween.id == id.text) tween.isPaused = true;
    });
}
void Tweens::Resume(const TweenId& id) {
    ForEachActive([&](TweenState& tween) {
        if (tween.id == id.text) tween.isPaused = false;
    });
}
bool Tweens::IsTweened(const Owner& owner) {
    bool isTweened = false;
    ForEachActive([&](TweenState& tween) {
        if (tween.owner == owner) isTweened = true;
    });
    return isTweened;
}
