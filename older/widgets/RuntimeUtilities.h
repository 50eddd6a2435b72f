// Small scripts for scenes, affecting the whole app or a single object.
#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/canvas/CanvasText.h"
#include "engine/device/Screen.h"
#include "engine/draw/DepthOfField.h"
#include "engine/scene/Script.h"
#include "engine/sound/SoundSource.h"

// Sends "OrientationChangedMsg" to its object, with the new ScreenOrientation.
class OrientationHelper : public Script {
    void Started() override;
    ScreenOrientation orientation = ScreenOrientation::Portrait;
};

class VersionText : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, text); }

private:
    void Started() override;
    Ref<CanvasText> text;
};

// Sets the frame rate, overriding the app's own choice.
class FramerateSetter : public Script {
public:
    void Fields(Archive& archive) override;

private:
    void Started() override;
    int targetFrameRate = 60;
    bool overrideAppManager = false;
};

// Focuses its object's camera on something close, so that the world behind it is blurred, and back again.
// Without a DepthOfField, or if the fades are disabled, onComplete is never called.
class DepthOfFieldController : public Script {
public:
    void FadeIn(float duration, std::function<void()> onComplete = {}) {
        Fade(Far, Near, duration, onComplete);
    }
    void FadeOut(float duration, std::function<void()> onComplete = {}) {
        Fade(Near, Far, duration, onComplete);
    }

    void Fields(Archive& archive) override { archive("disable", isOff); }

private:
    static constexpr float Near = 0.1f, Far = 3; // the distances that are in focus

    void Created() override;
    void Fade(float fromDistance, float toDistance, float duration, std::function<void()> onComplete);

    bool isOff = false;
};

// For animations, which call PlayAudioClip by name.
class AnimationPlaySound : public Script {
public:
    void PlayAudioClip(const std::string& clipToPlay);
    const Messages& Handlers() const override;
};

// A face that can be selected.
class EmojiButtonController : public Script {
public:
    MEMBER_ENUM(EmojiFaceType, Neutral, Happy, VeryHappy, Concerned, Scared)

    EmojiFaceType EmojiType() const { return emojiType; }
    Ref<CanvasText> ExpandedText() const { return expandedText; }
    bool IsSelected() const { return checkmarkImage->GetObject()->IsActiveSelf(); }
    void SetSelected(bool on);
    void OnButtonClicked() { SetSelected(!IsSelected()); }

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    void Started() override { SetSelected(startSelected); }

    EmojiFaceType emojiType = EmojiFaceType::Neutral;
    Ref<CanvasImage> outlineImage, shadowImage, checkmarkImage;
    Ref<CanvasText> expandedText;
    Color outlineSelectedColor, outlineDeselectedColor;
    bool startSelected = false;
};
