#include "engine/motion/Ease.h"

#include <numbers>

using std::numbers::pi;

namespace {
struct Shape {
    double strength, period;
};
// The In form of each family. The other forms are made by reversing it.
using InFunction = double (*)(double t, Shape shape);

template <int N> double Power(double t, Shape) { return std::pow(t, N); }
double Sine(double t, Shape) { return 1 - std::cos(t * pi / 2); }
double Circ(double t, Shape) { return 1 - std::sqrt(1 - t * t); }
double Expo(double t, Shape) { return std::exp2(10 * (t - 1)); }

constexpr double DefaultBackStrength = 1.70158; // overshoots by 10%
double BackStrength(Shape shape) { return shape.strength > 0 ? shape.strength : DefaultBackStrength; }
double Back(double t, Shape shape) {
    const double strength = BackStrength(shape);
    return t * t * ((strength + 1) * t - strength);
}
// Each half of an InOut form covers half the distance, so it needs more strength to overshoot as far.
double WideBack(double t, Shape shape) { return Back(t, {.strength = BackStrength(shape) * 1.525}); }

// Swings that grow until the end.
double Elastic(double t, Shape shape) {
    const double amplitude = std::max(shape.strength, 1.0);
    const double shift = shape.period / (2 * pi) * std::asin(1 / amplitude); // so that it ends at exactly 1
    const double swing = std::sin((1 - t - shift) * 2 * pi / shape.period);
    return -amplitude * std::exp2(-10 * (1 - t)) * swing;
}

// Four hops, each a parabola: a ball that bounces until it rests, played backwards.
double Bounce(double t, Shape) {
    const double x = 1 - t;
    constexpr double Steepness = 2.75 * 2.75; // so that each hop lands where the next one begins
    // Each hop peaks in its middle, lower than the first one by the height that the ball has lost.
    const auto hop = [x](double middle, double lostHeight) {
        return 1 - (Steepness * (x - middle) * (x - middle) + lostHeight);
    };
    if (x < 1 / 2.75) return hop(0, 0);
    if (x < 2 / 2.75) return hop(1.5 / 2.75, 0.75);
    if (x < 2.5 / 2.75) return hop(2.25 / 2.75, 0.9375);
    return hop(2.625 / 2.75, 0.984375);
}

// Passes the end a few times, in ever shorter and faster swings.
double Spring(double t, Shape) {
    const double swing = std::sin(t * pi * (0.2 + 2.5 * t * t * t)) * std::pow(1 - t, 2.2);
    return (swing + t) * (1 + 1.2 * (1 - t));
}
// Swings that shrink to nothing.
double Punch(double t, Shape) { return std::sin(t * 5 * pi) * (1 - t) * (1 - t); }

// One coordinate of a Bezier curve from 0 to 1, given those of its two handles.
double Bezier(double first, double second, double t) {
    return ((1 - 3 * second + 3 * first) * t + 3 * second - 6 * first) * t * t + 3 * first * t;
}

// The progress of a curve with two handles at a given time. Time doesn't pass evenly along the curve, so this
// searches for the right point.
double ProgressAt(double time, const Ease::Handles& handles) {
    double low = 0, high = 1;
    for (int i = 0; i < 20; ++i) {
        const double middle = (low + high) / 2;
        if (Bezier(handles.first.x, handles.second.x, middle) < time)
            low = middle;
        else
            high = middle;
    }
    return Bezier(handles.first.y, handles.second.y, low);
}

enum class Form { In, Out, InOut };
struct Formula {
    InFunction in;
    Form form;
};
// clang-format off
Formula FormulaOf(Ease::Kind kind) {
    switch (kind) {
    case Ease::Linear:     return {Power<1>, Form::In};
    case Ease::InQuad:     return {Power<2>, Form::In};
    case Ease::OutQuad:    return {Power<2>, Form::Out};
    case Ease::InOutQuad:  return {Power<2>, Form::InOut};
    case Ease::InCubic:    return {Power<3>, Form::In};
    case Ease::OutCubic:   return {Power<3>, Form::Out};
    case Ease::InOutCubic: return {Power<3>, Form::InOut};
    case Ease::InQuart:    return {Power<4>, Form::In};
    case Ease::OutQuart:   return {Power<4>, Form::Out};
    case Ease::InOutQuart: return {Power<4>, Form::InOut};
    case Ease::InSine:     return {Sine, Form::In};
    case Ease::OutSine:    return {Sine, Form::Out};
    case Ease::InOutSine:  return {Sine, Form::InOut};
    case Ease::InCirc:     return {Circ, Form::In};
    case Ease::OutCirc:    return {Circ, Form::Out};
    case Ease::InExpo:     return {Expo, Form::In};
    case Ease::InBack:     return {Back, Form::In};
    case Ease::OutBack:    return {Back, Form::Out};
    case Ease::InOutBack:  return {WideBack, Form::InOut};
    case Ease::OutElastic: return {Elastic, Form::Out};
    case Ease::InBounce:   return {Bounce, Form::In};
    case Ease::OutBounce:  return {Bounce, Form::Out};
    case Ease::Spring:     return {Spring, Form::In};
    case Ease::Punch:      return {Punch, Form::In};
    }
    return {Power<1>, Form::In};
}
// clang-format on
} // namespace

double Ease::operator()(double t) const {
    if (curve) return (*curve)(float(t));
    if (t <= 0) return 0;
    if (t >= 1) return kind == Kind::Punch ? 0 : 1;
    if (handles) return ProgressAt(t, *handles);

    const auto [in, form] = FormulaOf(kind);
    const Shape shape{strength, period};
    if (form == Form::In) return in(t, shape);
    if (form == Form::Out) return 1 - in(1 - t, shape);
    // InOut: the In form at half size, followed by the Out form at half size.
    if (t < 0.5) return in(2 * t, shape) / 2;
    return 1 - in(2 - 2 * t, shape) / 2;
}

void Field<Ease>::Visit(Archive& archive, Ease& ease) {
    if (archive.TryCopy(ease)) return;
    // A curve is stored as an element, which has a type. Any other ease is an attribute, which has none.
    const bool isCurve = archive.IsReading() ? !archive.Type().empty() : ease.curve != nullptr;
    if (!isCurve) {
        ease.curve = nullptr;
        return Field<Ease::Kind>::Visit(archive, ease.kind);
    }
    Curve shape = ease.curve ? *ease.curve : Curve();
    Field<Curve>::Visit(archive, shape);
    if (archive.IsReading()) ease = Ease(shape);
}
