// Tween: changes a value over time, in the Motion step of each frame.
//
//     Tweens::To([this] { return Opacity(); }, [this](float o) { SetOpacity(o); }, 0, 0.3)
//         .SetEase(Ease::InQuad)
//         .SetOwner(*this)
//         .OnComplete([this] { Hide(); });
//
//     Sequence().Then(rise).With(fade).Wait(0.5).Call([this] { Sing(); }).SetOwner(*this);
//
// A tween starts automatically and ends silently with its owner.
#pragma once

#include "engine/base/Maths.h"
#include "engine/base/Task.h"
#include "engine/motion/TweenState.h"

struct TweenId {
    TweenId(int number) : text(std::to_string(number)) {}
    TweenId(const char* name) : text(name) {}
    TweenId(std::string name) : text(std::move(name)) {}
    std::string text;
};

class Tween {
public:
    Tween() = default;
    explicit Tween(std::shared_ptr<TweenState> shared) : state(std::move(shared)) {}

    // Options. Set them before the tween starts.
    static constexpr int Endless = 0;
    enum class Loop { Again, BackAndForth };
    Tween& SetEase(Ease ease);
    Tween& SetDelay(double seconds);
    Tween& SetLoops(int times, Loop kind = Loop::Again);
    Tween& SetId(TweenId id);
    Tween& SetOwner(Owner owner);
    Tween& SetUnscaled();                           // keeps going while the app's time is stopped
    Tween& StartAt(double seconds);                 // as if it had already run this long, including loops
    Tween& OnStart(std::function<void()> callback); // once, after the delay, even if it loops
    Tween& OnStep(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    Tween& OnEnd(std::function<void()> callback); // called when completed or stopped

    // Leaves the value as is and only runs the OnEnd callback. Does nothing if the tween has ended.
    void Stop() const;
    void Complete() const; // jumps to the end
    void Pause() const;
    void Resume() const; // continues exactly where it was paused
    void Rewind() const; // goes back to the start and stays there until resumed

    bool IsActive() const; // neither completed nor stopped
    // Waits until the tween ends for any reason. Cancelling the token stops the tween and cancels the wait.
    Task<> Ended(CancellationToken token = {}) const;

protected:
    friend class Sequence;
    std::shared_ptr<TweenState> state;
};

// Tweens, pauses and callbacks that run in order. Build it in one go.
class Sequence : public Tween {
public:
    Sequence();
    Sequence& Then(const Tween& tween);               // after everything so far
    Sequence& With(const Tween& tween);               // together with the previous one
    Sequence& At(double seconds, const Tween& tween); // at this time in the sequence
    Sequence& Wait(double seconds);
    Sequence& Call(std::function<void()> callback); // again in each loop, except on the way back
    Sequence& CallAt(double seconds, std::function<void()> callback);
};

class Tweens {
    template <class G> using ValueOf = std::decay_t<std::invoke_result_t<G>>;

public:
    // Moves a number, a point or a color to an end value, from whatever it is when the tween starts.
    template <class G, class S, class T = ValueOf<G>>
    static Tween To(G getter, S setter, std::type_identity_t<T> end, double seconds) {
        return Start<T>(std::move(getter), std::move(setter), end, seconds);
    }
    // Moves from one value, which is set immediately, to another.
    template <class T, class S>
    static Tween Between(T from, std::type_identity_t<T> to, S setter, double seconds) {
        setter(from);
        return Start<T>([from] { return from; }, std::move(setter), to, seconds);
    }
    // Moves an angle in degrees, taking the shorter way around.
    template <class G, class S> static Tween Turn(G getter, S setter, float end, double seconds) {
        return Start<float>(std::move(getter), std::move(setter), end, seconds,
                            ValueTween<float>::EndKind::NearestAngle);
    }
    // Swings out by an amount and back to the start.
    template <class G, class S, class T = ValueOf<G>>
    static Tween Punch(G getter, S setter, std::type_identity_t<T> amount, double seconds) {
        return Start<T>(std::move(getter), std::move(setter), amount, seconds, ValueTween<T>::EndKind::Offset)
            .SetEase(Ease::Punch);
    }
    // Shakes back and forth in the direction of `strength`. Each swing is shortened as if it were turned away
    // by up to `randomness` degrees.
    template <class G, class S, class T = ValueOf<G>>
    static Tween Shake(G getter, S setter, std::type_identity_t<T> strength, double seconds,
                       int swingsPerSecond = 10, float randomness = 0) {
        return Start<T>(std::move(getter), std::move(setter), strength, seconds,
                        ValueTween<T>::EndKind::Offset)
            .SetEase(ShakeCurve(seconds, swingsPerSecond, randomness));
    }
    // Calls back after a delay. It can be paused and stopped like any other tween.
    static Tween After(double seconds, std::function<void()> callback);

    static void Stop(const Owner& owner);
    static void Stop(const TweenId& id);
    static void Stop(const Owner& owner, const TweenId& id);
    static void StopAll();
    static void Complete(const Owner& owner);
    static void Pause(const TweenId& id);
    static void Resume(const TweenId& id);
    static bool IsTweened(const Owner& owner);

private:
    friend class Sequence;
    template <class T, class... A> static Tween Start(A&&... arguments) {
        return Run(std::make_shared<ValueTween<T>>(std::forward<A>(arguments)...));
    }
    static Tween Run(std::shared_ptr<TweenState> state);
    static Ease ShakeCurve(double seconds, int swingsPerSecond, float randomness);
};
