#include "app/qvui/ElementExtensions.h"

#include "app/qvui/QvuiGlobalSettings.h"
#include "app/qvui/StyleClassConsts.h"
#include "engine/ui/InlineStyle.h"

using Settings = QvuiGlobalSettings;

static Task<> ShakeSteps(Ref<Element> element, bool useInlineOverrides) {
    float shift = 0; // this shake's part of the offset, since repeated taps can start several shakes
    const auto shiftTo = [&](float newShift) {
        element->SetOffset(element->Offset() + Vector3{newShift - shift, 0, 0});
        shift = newShift;
    };
    for (int i = 0; i < Settings::NumberOfShakes; ++i) {
        bool isLeft = i % 2 == 0;
        if (useInlineOverrides) {
            shiftTo(isLeft ? -5 : 5);
        } else {
            element->SetClass(StyleClassConsts::ShakeMeLeft, isLeft);
            element->SetClass(StyleClassConsts::ShakeMeRight, !isLeft);
        }
        co_await Delay(i == 0 ? Settings::ShakeDurationShortInMilliseconds
                              : Settings::ShakeDurationLongInMilliseconds);
    }
    if (useInlineOverrides) shiftTo(0);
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

Tween UIElementTweenExtensions::TweenRotate(const Ref<Element>& element, float endDegrees, double seconds) {
    return Tweens::To([element] { return element->Resolved().rotate; },
                      [element](float value) { element->Style().rotate = value; }, endDegrees, seconds)
        .SetOwner(*element);
}

static Vector2 TranslationInPoints(const Element& element) {
    const Translation translation = element.Resolved().translate;
    const Rect& box = element.Box();
    return {translation.x.Of(box.width), translation.y.Of(box.height)};
}

Tween UIElementTweenExtensions::TweenTranslate(const Ref<Element>& element, Vector2 end, double seconds) {
    return Tweens::To([element] { return TranslationInPoints(*element); },
                      [element](Vector2 value) { element->Style().translate = value; }, end, seconds)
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
