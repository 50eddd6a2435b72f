#include "app/qvui/ElementExtensions.h"

#include "app/qvui/QvuiGlobalSettings.h"
#include "app/qvui/StyleClassConsts.h"
#include "engine/ui/InlineStyle.h"

using Settings = QvuiGlobalSettings;

static Task<> ShakeSteps(Ref<Element> element, bool moves) {
    float shift = 0; // only from this shake, since repeated taps can start others
    const auto shiftTo = [&](float points) {
        element->SetOffset(element->Offset() + Vector3{points - std::exchange(shift, points), 0, 0});
    };
    for (int i = 0; i < Settings::NumberOfShakes; ++i) {
        bool isLeft = i % 2 == 0;
        if (moves) {
            shiftTo(isLeft ? -5 : 5);
        } else {
            element->SetClass(StyleClassConsts::ShakeMeLeft, isLeft);
            element->SetClass(StyleClassConsts::ShakeMeRight, !isLeft);
        }
        co_await Delay(i == 0 ? Settings::ShakeDurationShortInMilliseconds
                              : Settings::ShakeDurationLongInMilliseconds);
    }
    if (moves) shiftTo(0);
    element->RemoveClass(StyleClassConsts::ShakeMeLeft);
    element->RemoveClass(StyleClassConsts::ShakeMeRight);
    co_await Delay(Settings::ShakeDurationShortInMilliseconds);
}

Task<> ElementExtensions::Shake(Ref<Element> element, bool useInlineOverrides) {
    Task<> shake = ShakeSteps(element, useInlineOverrides);
    shake.BindTo(*element);
    return shake;
}

void ElementExtensions::DisableTransitionForOneFrame(const Ref<Element>& element) {
    element->Style().transitionDuration = std::vector<float>();
    element->Schedule(*element, [element] { element->Style().transitionDuration.Unset(); });
}

void ElementExtensions::PreparePictures(const Element& element) {
    element.Resolved().backgroundImage.Prepare();
    for (auto& part : element.Children())
        if (!part->Resolved().flex.IsHidden()) PreparePictures(*part);
}

Tween UIElementTweenExtensions::TweenRotate(const Ref<Element>& element, float degrees, double seconds) {
    return Tweens::To([element] { return element->Resolved().rotate; },
                      [element](float value) { element->Style().rotate = value; }, degrees, seconds)
        .SetOwner(*element);
}

Tween UIElementTweenExtensions::TweenTranslate(const Ref<Element>& element, Vector2 end, double seconds) {
    auto shown = [element] {
        auto inPoints = [](Length length, float size) {
            return length.unit == Length::Unit::Percent ? length.value * size / 100 : length.value;
        };
        const Translation now = element->Resolved().translate;
        return Vector2{inPoints(now.x, element->Box().width), inPoints(now.y, element->Box().height)};
    };
    return Tweens::To(
               shown, [element](Vector2 value) { element->Style().translate = value; }, end, seconds)
        .SetOwner(*element);
}

Tween UIElementTweenExtensions::TweenScale(const Ref<Element>& element, float end, double seconds) {
    return Tweens::To([element] { return element->Resolved().scale.x; },
                      [element](float value) { element->Style().scale = value; }, end, seconds)
        .SetOwner(*element);
}

Tween UIElementTweenExtensions::Swell(const Ref<Element>& element, float largest, double secondsEachWay) {
    return Sequence()
        .Then(TweenScale(element, largest, secondsEachWay).SetEase(Ease::OutQuad))
        .Then(TweenScale(element, 1, secondsEachWay).SetEase(Ease::InQuad))
        .SetOwner(*element);
}

Tween UIElementTweenExtensions::TweenFade(const Ref<Element>& element, float opacity, double seconds) {
    return Tweens::To([element] { return element->Resolved().opacity; },
                      [element](float value) { element->Style().opacity = value; }, opacity, seconds)
        .SetOwner(*element);
}
