// UITransition: covers the screen with a color, changes to a second color, and fades out.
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

    // midCallback is called while the screen is covered, and endCallback after the color has faded out.
    void Transition(Callback midCallback = {}, Callback endCallback = {});
    void Transition(Color fromColor, Color toColor);
    void Reset();     // stops any transition, and activates the image, which is transparent at first
    void SortLayer(); // moves its canvas to its sorting layer

    void Fields(Archive& archive) override;

private:
    void Created() override;
    void Started() override;

    bool onStart = false;
    float secondsPerStep = 0.1f;
};
