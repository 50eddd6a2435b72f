#include "engine/motion/Tween.h"

#include "engine/base/Clock.h"
#include "engine/base/Random.h"

namespace {
std::vector<std::shared_ptr<TweenState>> running;

void Advance() {
    // Tweens created in this loop start in this frame, but one that keeps creating others mustn't stall it.
    const size_t most = running.size() + 1000;
    for (size_t i = 0; i < running.size() && i < most; ++i) {
        std::shared_ptr<TweenState> tween = running[i];
        const bool isPaused = tween->paused && !tween->owner.IsGone(); // a paused tween still ends with its owner
        if (tween->over || tween->isPart || isPaused) continue;
        if (tween->madeInFrame != Clock::FrameNumber())
            tween->time += tween->unscaled ? Clock::UnscaledFrameLength() : Clock::FrameLength();
        try {
            tween->GoTo(tween->time);
        } catch (...) {
            ReportCaughtError();
            tween->End();
        }
        if (tween->owner.IsGone() || tween->IsComplete()) tween->End();
    }
    // Ended tweens leave the list before their callbacks are released, since objects held by callbacks may
    // stop other tweens when destroyed.
    std::vector<std::shared_ptr<TweenState>> ended;
    std::erase_if(running, [&](const auto& tween) {
        if (tween->over) ended.push_back(tween);
        return tween->over || tween->isPart;
    });
    for (auto& tween : ended) tween->Release();
}
const StepHook advance(Step::Motion, &Advance);

void EndAll() {
    for (auto& tween : std::exchange(running, {})) {
        tween->over = true;
        tween->Release();
    }
}
const StepHook endAll(Step::Close, &EndAll);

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

    void Add(double at, const std::shared_ptr<TweenState>& tween) {
        tween->isPart = true;
        tween->loops = std::max(tween->loops, 1); // an endless one would block everything after it
        auto later = [](double when, const Part& part) { return when < part.begin; };
        parts.insert(std::upper_bound(parts.begin(), parts.end(), at, later), {at, tween});
        last = at;
        length = std::max(length, at + tween->WholeLength());
    }
    void End() override {
        TweenState::End();
        for (auto& part : parts) part.tween->End();
    }
    void Release() override {
        TweenState::Release();
        for (auto& part : parts) part.tween->Release();
    }

    double last = 0; // when the most recently added part starts

private:
    struct Part {
        double begin;
        std::shared_ptr<TweenState> tween;
    };

    void Show(double share) override {
        double before = std::exchange(now, share * length);
        if (now >= before)
            for (size_t i = 0; i < parts.size() && parts[i].begin <= now + Clock::Tolerance && !over; ++i)
                parts[i].tween->GoTo(now - parts[i].begin);
        else
            for (size_t i = parts.size(); i-- > 0 && !over;) parts[i].tween->GoTo(now - parts[i].begin);
    }
    void ShowStart() override {
        for (size_t i = parts.size(); i-- > 0;) parts[i].tween->Rewind();
        now = 0;
    }

    std::vector<Part> parts; // sorted by start time
    double now = 0;
};

template <class Matches, class Action> void ForEach(Matches matches, Action action) {
    for (size_t i = 0, count = running.size(); i < count; ++i)
        if (auto tween = running[i]; !tween->over && !tween->isPart && matches(*tween)) action(*tween);
}
auto Of(const Owner& owner) {
    return [&owner](const TweenState& tween) { return tween.owner == owner; };
}
auto Named(const TweenId& id) {
    return [&id](const TweenState& tween) { return tween.id == id.text; };
}
} // namespace

Tween& Tween::SetEase(Ease ease) { return state->ease = std::move(ease), *this; }
Tween& Tween::SetDelay(double seconds) { return state->delay = seconds, *this; }
Tween& Tween::SetLoops(int times, Loop kind) {
    state->loops = times;
    state->backAndForth = kind == Loop::BackAndForth;
    return *this;
}
Tween& Tween::SetId(TweenId id) { return state->id = std::move(id.text), *this; }
Tween& Tween::SetOwner(Owner owner) { return state->owner = std::move(owner), *this; }
Tween& Tween::SetUnscaled() { return state->unscaled = true, *this; }
Tween& Tween::StartAt(double seconds) { return state->time = seconds, *this; }
Tween& Tween::OnStart(std::function<void()> callback) { return state->onStart = std::move(callback), *this; }
Tween& Tween::OnStep(std::function<void()> callback) { return state->onStep = std::move(callback), *this; }
Tween& Tween::OnComplete(std::function<void()> callback) {
    return state->onComplete = std::move(callback), *this;
}
Tween& Tween::OnEnd(std::function<void()> callback) { return state->onEnd = std::move(callback), *this; }

bool Tween::IsActive() const { return state && !state->over && !state->owner.IsGone(); }
void Tween::Stop() const {
    if (IsActive()) state->End();
}
void Tween::Complete() const {
    if (IsActive()) state->Complete();
}
void Tween::Pause() const {
    if (state) state->paused = true;
}
void Tween::Resume() const {
    if (state) state->paused = false;
}
void Tween::Rewind() const {
    if (!IsActive()) return;
    state->Rewind();
    state->time = 0;
    state->paused = true;
}

static Task<> WaitFor(Tween tween, CancellationToken token) {
    if (!tween.IsActive()) co_return;
    HandlerId stopping = token.OnCancel([tween] { tween.Stop(); });
    co_await Until([tween, token] { return !tween.IsActive() || token.IsCancelled(); });
    token.Remove(stopping);
    tween.Stop();
    token.ThrowIfCancelled();
}
Task<> Tween::Ended(CancellationToken token) const { return WaitFor(*this, std::move(token)); }

static SequenceTween& PartsOf(const std::shared_ptr<TweenState>& state) {
    return static_cast<SequenceTween&>(*state);
}
Sequence::Sequence() : Tween(Tweens::Run(std::make_shared<SequenceTween>())) {}
Sequence& Sequence::Then(const Tween& tween) { return At(state->length, tween); }
Sequence& Sequence::With(const Tween& tween) { return At(PartsOf(state).last, tween); }
Sequence& Sequence::At(double seconds, const Tween& tween) {
    PartsOf(state).Add(seconds, tween.state);
    return *this;
}
Sequence& Sequence::Wait(double seconds) { return state->length += seconds, *this; }
Sequence& Sequence::Call(std::function<void()> callback) {
    return CallAt(state->length, std::move(callback));
}
Sequence& Sequence::CallAt(double seconds, std::function<void()> callback) {
    PartsOf(state).Add(seconds, std::make_shared<CallTween>(std::move(callback)));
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

Ease Tweens::Trembling(double seconds, int vibrato, float randomness) {
    int swings = std::max(2, int(seconds * vibrato));
    std::vector<CurveKey> keys{{0, 0}};
    for (int i = 1; i < swings; ++i) {
        float aside = std::cos(Random::Range(-randomness, randomness) * Radians);
        keys.push_back({float(i) / float(swings), i % 2 ? aside : -aside});
    }
    keys.push_back({1, 0});
    return Curve(std::move(keys));
}

void Tweens::Stop(const Owner& owner) {
    ForEach(Of(owner), [](TweenState& tween) { tween.End(); });
}
void Tweens::Stop(const TweenId& id) {
    ForEach(Named(id), [](TweenState& tween) { tween.End(); });
}
void Tweens::Stop(const Owner& owner, const TweenId& id) {
    ForEach([&](auto& tween) { return Of(owner)(tween) && Named(id)(tween); },
            [](auto& tween) { tween.End(); });
}
void Tweens::StopAll() {
    ForEach([](auto&) { return true; }, [](TweenState& tween) { tween.End(); });
}
void Tweens::Complete(const Owner& owner) {
    ForEach(Of(owner), [](TweenState& tween) { tween.Complete(); });
}
void Tweens::Pause(const TweenId& id) {
    ForEach(Named(id), [](TweenState& tween) { tween.paused = true; });
}
void Tweens::Resume(const TweenId& id) {
    ForEach(Named(id), [](TweenState& tween) { tween.paused = false; });
}
bool Tweens::IsTweened(const Owner& owner) {
    bool found = false;
    ForEach(Of(owner), [&](auto&) { found = true; });
    return found;
}
