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
    void GoTo(double time);
    // Goes back to before its start, but remembers the start value.
    void Rewind();
    void Complete();
    virtual void End();
    bool IsComplete() const { return complete; }
    // Releases everything its callbacks hold.
    virtual void Release() { onStart = onStep = onComplete = onEnd = nullptr; }
    double WholeLength() const; // including its delay and all loops

    Ease ease;
    double length; // of one loop
    double delay = 0;
    int loops = 1; // 0 means endless
    bool backAndForth = false;
    bool unscaled = false;
    std::string id;
    Owner owner;
    std::function<void()> onStart, onStep, onComplete, onEnd;

    double time = 0; // how much time has passed, if it runs on its own
    int64_t madeInFrame = 0;
    bool paused = false, over = false;
    bool isPart = false; // it's run by a Sequence

protected:
    virtual void Begin() {}
    virtual void Show(double share) = 0; // progress through one loop, 0 to 1, with the ease applied
    virtual void ShowStart() { Show(0); }

private:
    void ShowPass(double share);
    void Call(const std::function<void()>& callback) const;

    int pass = 0;
    bool begun = false, complete = false;
};

template <class T> class ValueTween : public TweenState {
public:
    using Getter = std::function<T()>;
    using Setter = std::function<void(T)>;
    enum class End { Value, Away, NearestAngle }; // Away: relative to the start
    ValueTween(Getter g, Setter s, T end, double seconds, End k = End::Value)
        : TweenState(seconds, Ease::OutQuad), getter(std::move(g)), setter(std::move(s)), to(end), kind(k) {}

    void Release() override {
        TweenState::Release();
        getter = nullptr;
        setter = nullptr;
    }

private:
    void Begin() override {
        from = getter();
        if (kind == End::Away) to = from + to;
        if constexpr (std::is_same_v<T, float>)
            if (kind == End::NearestAngle) to = from + std::remainder(to - from, 360.f);
    }
    void Show(double share) override { setter(share == 1 ? to : LerpUnclamped(from, to, float(share))); }

    Getter getter;
    Setter setter;
    T from{}, to;
    End kind;
};
