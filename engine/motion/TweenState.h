// TweenState: does the work of a Tween, and can show its value at any point in time.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "engine/motion/Ease.h"

class TweenState {
public:
    TweenState(double seconds, Ease ownEase) : ease(std::move(ownEase)), length(seconds) {}
    virtual ~TweenState() = default;

    // Jumps to this many seconds after the start, forwards or backwards.
    void GoTo(double seconds);
    // Goes back to before its start, but remembers the start value.
    void Rewind();
    void Complete();    // shows its end and calls onComplete, then calls End
    virtual void End(); // leaves the value as is and calls onEnd
    bool IsComplete() const { return isComplete; }
    // Releases everything its callbacks hold.
    virtual void Release() { onStart = onStep = onComplete = onEnd = nullptr; }
    double WholeLength() const; // including its delay and all loops

    Ease ease;
    double length; // of one loop
    double delay = 0;
    int loops = 1; // 0 means endless
    bool isBackAndForth = false;
    bool isUnscaled = false;
    std::string id;
    Owner owner;
    std::function<void()> onStart, onStep, onComplete, onEnd;

    double time = 0; // how much time has passed, if it runs on its own
    int64_t madeInFrame = 0;
    bool isPaused = false;
    bool hasEnded = false; // by itself, or because it was stopped
    bool isPart = false;   // a Sequence runs it

protected:
    virtual void Begin() {}                 // after the delay; only once, even if it loops or is rewound
    virtual void Show(double progress) = 0; // through one loop, 0 to 1, with the ease applied
    virtual void ShowStart() { Show(0); }

private:
    void BeginInLoop(int index);
    void AdvanceToLoop(int index);
    void ShowLoop(double progress);
    void Call(const std::function<void()>& callback) const;

    int loopIndex = 0; // of the loop being shown
    bool hasBegun = false;
    bool isComplete = false; // the end of its last loop has been shown
};

template <class T> class ValueTween : public TweenState {
public:
    using Getter = std::function<T()>;
    using Setter = std::function<void(T)>;
    enum class EndKind { Value, Offset, NearestAngle }; // Offset: relative to the start
    ValueTween(Getter g, Setter s, T end, double seconds, EndKind k = EndKind::Value)
        : TweenState(seconds, Ease::OutQuad), getter(std::move(g)), setter(std::move(s)), to(end), kind(k) {}

    void Release() override {
        TweenState::Release();
        getter = nullptr;
        setter = nullptr;
    }

private:
    void Begin() override {
        from = getter();
        if (kind == EndKind::Offset) to = from + to;
        if constexpr (std::is_same_v<T, float>)
            if (kind == EndKind::NearestAngle) to = from + std::remainder(to - from, 360.f);
    }
    void Show(double progress) override {
        // Rounding could miss the end by a little.
        setter(progress == 1 ? to : LerpUnclamped(from, to, float(progress)));
    }

    Getter getter;
    Setter setter;
    T from{}, to;
    EndKind kind;
};
