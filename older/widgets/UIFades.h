// Simple fades for colors, changing texts, and objects that appear.
#pragma once

#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"
#include "engine/scene/WiredEvent.h"

struct UIFades {
    // Starts from the current alpha, and replaces any running fade.
    static void Fade(const Ref<CanvasGroup>& group, float alpha, double seconds);
};

// Fades an image or a text from one color to another. If it loops, it stays on the first color for a while,
// and turns back as soon as it reaches the second one.
class UIColorTransition : public Script {
public:
    void Transition(Color fromColor, Color toColor, float afterSeconds);
    void Fields(Archive& archive) override;

private:
    void Started() override;

    bool onStart = false, isLoop = false;
    float transitionDuration = 0, delay = 0;
    Ref<Renderer> graphic;
    Color from, to;
    WiredEvent onComplete; // raised after each fade
};

// Shows one text after another, fading in between.
class UITextTransition : public Script {
public:
    void ChangeText();
    void Fields(Archive& archive) override;

private:
    static constexpr double FadeSeconds = 1;

    void Started() override;
    void Frame() override;
    Routine FadeToNext();

    std::vector<std::string> texts;
    float durationPerText = 0;
    size_t next = 0;
    double shownFor = 0; // seconds since the text became fully visible
    TaskHandle fading;
};

// Fades in its object's CanvasGroup the first time the object appears.
class UICanvasGroupFade : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, fadeTime); }

private:
    void Created() override;
    void Enabled() override;

    float fadeTime = 0.35f;
};

// Slowly fades in its object's image whenever the object appears.
class UIImageFadeIn : public Script {
    void Enabled() override;
};
