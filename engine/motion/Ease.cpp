#include "engine/motion/Ease.h"

#include <array>
#include <numbers>

using std::numbers::pi;

namespace {
struct Shape {
    double strength, period;
};
// The In form of each family. The other forms are made by reversing it.
using Begin = double (*)(double t, Shape shape);

template <int N> double Power(double t, Shape) { return std::pow(t, N); }
double Sine(double t, Shape) { return 1 - std::cos(t * pi / 2); }
double Circ(double t, Shape) { return 1 - std::sqrt(1 - t * t); }
double Expo(double t, Shape) { return std::exp2(10 * (t - 1)); }

double Back(double t, Shape shape) {
    double s = shape.strength > 0 ? shape.strength : 1.70158;
    return t * t * ((s + 1) * t - s);
}
double WideBack(double t, Shape shape) {
    return Back(t, {(shape.strength > 0 ? shape.strength : 1.70158) * 1.525, 0});
}

double Elastic(double t, Shape shape) {
    double amplitude = std::max(shape.strength, 1.0);
    double shift = shape.period / (2 * pi) * std::asin(1 / amplitude);
    return -amplitude * std::exp2(-10 * (1 - t)) * std::sin((1 - t - shift) * 2 * pi / shape.period);
}

double Bounce(double t, Shape) {
    double left = 1 - t;
    constexpr double n = 7.5625, d = 2.75;
    for (auto [end, middle, floor] : {std::array{1 / d, 0.0, 0.0}, std::array{2 / d, 1.5 / d, 0.75},
                                      std::array{2.5 / d, 2.25 / d, 0.9375}})
        if (left < end) return 1 - (n * (left - middle) * (left - middle) + floor);
    left -= 2.625 / d;
    return 1 - (n * left * left + 0.984375);
}

double Spring(double t, Shape) {
    double swing = std::sin(t * pi * (0.2 + 2.5 * t * t * t)) * std::pow(1 - t, 2.2);
    return (swing + t) * (1 + 1.2 * (1 - t));
}
double Punch(double t, Shape) { return std::sin(t * 5 * pi) * (1 - t) * (1 - t); }

// The progress of a curve with two handles at a given time. Time doesn't pass evenly along the curve, so this
// searches for the right point.
double Along(const Ease::Handles& handles, double time) {
    const auto at = [](double a, double b, double t) {
        return ((1 - 3 * b + 3 * a) * t + 3 * b - 6 * a) * t * t + 3 * a * t;
    };
    double low = 0, high = 1;
    for (int i = 0; i < 20; ++i) {
        const double middle = (low + high) / 2;
        (at(handles.first.x, handles.second.x, middle) < time ? low : high) = middle;
    }
    return at(handles.first.y, handles.second.y, low);
}

enum class Form { In, Out, InOut };
struct Course {
    Begin begin;
    Form form;
};
// clang-format off
Course CourseOf(Ease::Kind kind) {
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
    if (handles) return Along(*handles, t);
    auto [begin, form] = CourseOf(kind);
    Shape shape{strength, period};
    switch (form) {
    case Form::In:
        return begin(t, shape);
    case Form::Out:
        return 1 - begin(1 - t, shape);
    default:
        return t < 0.5 ? begin(2 * t, shape) / 2 : 1 - begin(2 - 2 * t, shape) / 2;
    }
}

void Field<Ease>::Visit(Archive& archive, Ease& ease) {
    if (archive.AsItIs(ease)) return;
    bool isCurve = archive.IsReading() ? !archive.Type().empty() : bool(ease.curve);
    if (!isCurve) {
        ease.curve = nullptr;
        return Field<Ease::Kind>::Visit(archive, ease.kind);
    }
    Curve shape = ease.curve ? *ease.curve : Curve();
    Field<Curve>::Visit(archive, shape);
    ease = shape;
}
