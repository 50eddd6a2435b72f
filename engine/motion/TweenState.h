// TweenState runs behind a Tween: a stretch of time that can be shown at any of its moments.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Maths.h"
#include "engine/motion/Ease.h"

class TweenState {
public:
    TweenState(double seconds, Ease ownEase) : ease(std::move(ownEase)), length(seconds) {}
    virtual ~TweenState() = default;

    // Shows the moment that lies so many seconds after the beginning, or before the present one.
    void GoTo(double time);
    // As before its start, except that the start value stays known.
    void Rewind();
    void Complete();
    virtual void End();
    bool IsComplete() const { return complete; }
    // Lets go of all that its callbacks hold.
    virtual void Release() { onStart = onStep = onComplete = onEnd = nullptr; }
    double WholeLength() const; // with its delay and all loops

    Ease ease;
    double length; // of one pass
    double delay = 0;
    int loops = 1; // 0: endless
    bool backAndForth = false;
    bool unscaled = false;
    std::string id;
    Owner owner;
    std::function<void()> onStart, onStep, onComplete, onEnd;

    double time = 0; // where it stands, if it runs by itself
    int64_t madeInFrame = 0;
    bool paused = false, over = false;
    bool isPart = false; // a Sequence runs it

protected:
    virtual void Begin() {}
    virtual void Show(double share) = 0; // of one pass, 0 to 1, with the ease applied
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
    enum class End { Value, Away, NearestAngle }; // Away: so far from the start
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
