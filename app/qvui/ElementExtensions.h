// ElementExtensions: helpers for elements that are animated from code or about to come into view.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Element.h"

struct ElementExtensions {
    // Shakes the element left and right, in five steps over half a second, using the style classes
    // "shake-me--left" and "shake-me--right". Elements whose position is set by code, such as dragged
    // items, ignore these classes and need useInlineOverrides.
    static Task<> Shake(Ref<Element> element, bool useInlineOverrides = false);
    // Changes made in this frame take effect at once, without a transition.
    static void DisableTransitionForOneFrame(const Ref<Element>& element);
    // Starts loading pictures that are about to come into view, so that none are missing at first.
    static void PreparePictures(const Element& element);
};

// The tweens end with the element. Their last value stays, so style sheets can no longer change it.
struct UIElementTweenExtensions {
    static Tween TweenRotate(const Ref<Element>& element, float endDegrees, double seconds);
    static Tween TweenTranslate(const Ref<Element>& element, Vector2 end, double seconds); // in points
    static Tween TweenScale(const Ref<Element>& element, float end, double seconds);
    static Tween Swell(const Ref<Element>& element, float largest, double secondsEachWay);
    static Tween TweenFade(const Ref<Element>& element, float opacity, double seconds);
};
