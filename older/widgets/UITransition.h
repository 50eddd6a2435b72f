// UITransition: fades a colour over the screen, crosses to a second one, and fades out.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Script.h"

class UITransition : public Script {
public:
    using Callback = std::function<void()>;

    Color FromColor = Color::White(), ToColor = Color::White();
    bool UseSortingLayer = false;
    SortingLayer SortingLayerName = SortingLayer::Default;
    int SortingLayerOrder = 0;

    // The first callback comes while the screen is covered, the second when nothing is seen of it any more.
    void Transition(Callback midCallback = {}, Callback endCallback = {});
    void Transition(Color fromColor, Color toColor);
    void Reset();     // shown, and still transparent
    void SortLayer(); // lifts its canvas into its sorting layer

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;

    bool onStart = false;
    float speed = 0.1f; // seconds for each of the three steps
};
