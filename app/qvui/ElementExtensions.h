// ElementExtensions: small movements of elements that code starts.
#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Element.h"

struct ElementExtensions {
    // Five steps to the left and right in half a second. The style classes "shake-me--left" and
    // "shake-me--right" make them, or a few points if the element has no such styles.
    static Task<> Shake(Ref<Element> element, bool useInlineOverrides = false);
    // Changes in this frame show at once, without a transition.
    static void DisableTransitionForOneFrame(const Ref<Element>& element);
    // Begins to load the pictures of what will soon come into view, or it would come with empty frames.
    static void PreparePictures(const Element& element);
};

// The tweens name the element as their owner. Style sheets have no say in these values afterwards.
struct UIElementTweenExtensions {
    static Tween TweenRotate(const Ref<Element>& element, float degrees, double seconds);
    static Tween TweenTranslate(const Ref<Element>& element, Vector2 end, double seconds); // in points
    static Tween TweenScale(const Ref<Element>& element, float end, double seconds);
    static Tween Swell(const Ref<Element>& element, float largest, double secondsEachWay);
    static Tween TweenFade(const Ref<Element>& element, float opacity, double seconds);
};
