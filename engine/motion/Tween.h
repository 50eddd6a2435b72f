// Tween: moves a value to another over time, in the frame's turn of motion.
//
//     Tweens::To([this] { return Opacity(); }, [this](float o) { SetOpacity(o); }, 0, 0.3)
//         .SetEase(Ease::InQuad)
//         .SetOwner(*this)
//         .OnComplete([this] { Hide(); });
//
//     Sequence().Then(rise).With(fade).Wait(0.5).Call([this] { Sing(); }).SetOwner(*this);
//
// A tween starts by itself and ends quietly with its owner.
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

    // Options, to be given before it starts.
    static constexpr int Endless = 0;
    enum class Loop { Again, BackAndForth };
    Tween& SetEase(Ease ease);
    Tween& SetDelay(double seconds);
    Tween& SetLoops(int times, Loop kind = Loop::Again);
    Tween& SetId(TweenId id);
    Tween& SetOwner(Owner owner);
    Tween& SetUnscaled();                           // goes on while the app's time stands still
    Tween& StartAt(double seconds);                 // as if it had run so long already; loops may have passed
    Tween& OnStart(std::function<void()> callback); // after the delay, once: for each round of loops use Call
    Tween& OnStep(std::function<void()> callback);
    Tween& OnComplete(std::function<void()> callback);
    Tween& OnEnd(std::function<void()> callback); // completed or stopped

    // The value stays where it is, and no callback runs but that for any end. Without effect on an ended one.
    void Stop() const;
    void Complete() const; // jumps to the end
    void Pause() const;
    void Resume() const; // exactly where it stood
    void Rewind() const; // back to the start, where it stays until it is resumed

    bool IsActive() const; // neither completed nor stopped
    // Ends however the tween ends. A cancelled token stops the tween and cancels the wait.
    Task<> Ended(CancellationToken token = {}) const;

protected:
    friend class Sequence;
    std::shared_ptr<TweenState> state;
};

// Tweens, pauses and callbacks in their order. Build it in one go.
class Sequence : public Tween {
public:
    Sequence();
    Sequence& Then(const Tween& tween);               // after all there is
    Sequence& With(const Tween& tween);               // together with the one before
    Sequence& At(double seconds, const Tween& tween); // at a time of its own
    Sequence& Wait(double seconds);
    Sequence& Call(std::function<void()> callback);
    Sequence& CallAt(double seconds, std::function<void()> callback);
};

class Tweens {
    template <class G> using Got = std::decay_t<std::invoke_result_t<G>>;

public:
    // To an end value from where the value stands when the tween starts: a number, a point or a colour.
    template <class G, class S, class T = Got<G>>
    static Tween To(G getter, S setter, std::type_identity_t<T> end, double seconds) {
        return Start<T>(std::move(getter), std::move(setter), end, seconds);
    }
    // From one value, which is set at once, to another.
    template <class T, class S>
    static Tween Between(T from, std::type_identity_t<T> to, S setter, double seconds) {
        setter(from);
        return Start<T>([from] { return from; }, std::move(setter), to, seconds);
    }
    // An angle in degrees, the shortest way.
    template <class G, class S> static Tween Turn(G getter, S setter, float end, double seconds) {
        return Start<float>(std::move(getter), std::move(setter), end, seconds,
                            ValueTween<float>::End::NearestAngle);
    }
    // Swings out by an amount and comes back to the start.
    template <class G, class S, class T = Got<G>>
    static Tween Punch(G getter, S setter, std::type_identity_t<T> amount, double seconds) {
        return Start<T>(std::move(getter), std::move(setter), amount, seconds, ValueTween<T>::End::Away)
            .SetEase(Ease::Punch);
    }
    // Trembles along the direction of its strength, so many times a second, each time turned away from it by
    // up to so many degrees.
    template <class G, class S, class T = Got<G>>
    static Tween Shake(G getter, S setter, std::type_identity_t<T> strength, double seconds, int vibrato = 10,
                       float randomness = 0) {
        return Start<T>(std::move(getter), std::move(setter), strength, seconds, ValueTween<T>::End::Away)
            .SetEase(Trembling(seconds, vibrato, randomness));
    }
    // A callback after a time, which can be paused and stopped like all the others.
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
    static Ease Trembling(double seconds, int vibrato, float randomness);
};
