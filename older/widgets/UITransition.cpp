#include "older/widgets/UITransition.h"

#include "engine/base/Log.h"
#include "engine/canvas/Canvas.h"
#include "engine/motion/ObjectTweens.h"

COMPONENT(UITransition)

void UITransition::Fields(Archive& archive) {
    static const FieldNames names(
        "onStart, speed, fromColor, toColor, useSortingLayer, sortingLayerName, sortingLayerOrder");
    archive.Each(names, onStart, secondsPerStep, FromColor, ToColor, UseSortingLayer, SortingLayerName,
                 SortingLayerOrder);
}

void UITransition::Created() {
    if (!GetObject()->Get<CanvasImage>()) {
        Log::Warning("UITransition: adds the missing image to '{}'", GetObject()->name);
        GetObject()->Add<CanvasImage>();
    }
    if (!GetObject()->Get<Canvas>()) {
        Log::Warning("UITransition: adds the missing canvas to '{}'", GetObject()->name);
        GetObject()->Add<Canvas>();
    }
    if (UseSortingLayer) SortLayer();
    GetObject()->SetActive(false);
}

void UITransition::Started() {
    if (Tweens::IsTweened(*this)) return; // a transition has already been requested
    Reset();
    if (onStart) Transition();
}

void UITransition::Reset() {
    Tweens::Stop(*this);
    GetObject()->SetActive(true);
    FromColor.a = 0;
    ToColor.a = 1;
    GetObject()->Get<CanvasImage>()->color = FromColor;
}

void UITransition::Transition(Color fromColor, Color toColor) {
    FromColor = fromColor;
    ToColor = toColor;
    Transition();
}

void UITransition::Transition(Callback midCallback, Callback endCallback) {
    Reset();
    auto image = GetObject()->Get<CanvasImage>();
    auto tintTo = [&](Color color) {
        return ObjectTweens::Tint(image, color, secondsPerStep).SetEase(Ease::Linear);
    };
    Sequence()
        .Then(tintTo(FromColor.WithAlpha(1)))
        .Call([midCallback] {
            if (midCallback) midCallback();
        })
        .Then(tintTo(ToColor))
        .Then(tintTo(ToColor.WithAlpha(0)))
        .SetOwner(*this)
        .OnComplete([this, endCallback] {
            GetObject()->SetActive(false);
            if (endCallback) endCallback();
        });
}

void UITransition::SortLayer() {
    auto canvas = GetObject()->Get<Canvas>();
    canvas->hasOwnOrder = true;
    canvas->sortingLayer = SortingLayerName;
    canvas->order = SortingLayerOrder;
}
