#include "older/widgets/RuntimeUtilities.h"

#include "app/base/BuildInfo.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/motion/Tween.h"

COMPONENT(OrientationHelper)
COMPONENT(VersionText)
COMPONENT(FramerateSetter)
COMPONENT(DepthOfFieldController)
COMPONENT(AnimationPlaySound)
COMPONENT(EmojiButtonController)

void OrientationHelper::Started() {
    orientation = Screen::Orientation();
    Screen::Changed.Add(*this, [this] {
        if (orientation == Screen::Orientation()) return;
        orientation = Screen::Orientation();
        GetObject()->Send("OrientationChangedMsg", int(orientation));
    });
}

void VersionText::Started() {
    text->text = "v" + Device::AppVersion() + (BuildInfo::IsDevelopmentBuild() ? " (dev build)" : "");
}

void FramerateSetter::Fields(Archive& archive) { EACH_FIELD(archive, targetFrameRate, overrideAppManager); }

void FramerateSetter::Started() {
    if (overrideAppManager) MainLoop::SetTargetFrameRate(targetFrameRate);
}

void DepthOfFieldController::Created() {
    if (!GetObject()->Get<DepthOfField>())
        Log::Warning("There was no depth of field component in the volume of {}.", GetObject()->name);
}

void DepthOfFieldController::Fade(float fromDistance, float toDistance, float duration,
                                  std::function<void()> onComplete) {
    if (isOff) return;
    const auto lens = GetObject()->Get<DepthOfField>();
    if (!lens)
        return Log::Error("Cannot fade {} because depth of field component was not in the volume.",
                          toDistance < fromDistance ? "in" : "out");
    lens->SetEnabled(true);
    Tweens::Stop(*this);
    Tweens::Between(
        fromDistance, toDistance, [lens](float value) { lens->focusDistance = value; }, duration)
        .SetEase(Ease::Linear)
        .SetOwner(*this)
        .OnComplete(std::move(onComplete));
}

const Messages& AnimationPlaySound::Handlers() const {
    static const Messages all{{"PlayAudioClip", &AnimationPlaySound::PlayAudioClip}};
    return all;
}

void AnimationPlaySound::PlayAudioClip(const std::string& clipToPlay) {
    if (auto source = GetObject()->GetInParents<SoundSource>())
        source->PlayOnce(Resources::Load<SoundClip>(clipToPlay));
}

const Messages& EmojiButtonController::Handlers() const {
    static const Messages all{{"OnButtonClicked", &EmojiButtonController::OnButtonClicked}};
    return all;
}

void EmojiButtonController::Fields(Archive& archive) {
    EACH_FIELD(archive, emojiType, outlineImage, shadowImage, checkmarkImage, expandedText,
               outlineSelectedColor, outlineDeselectedColor, startSelected);
}

void EmojiButtonController::SetSelected(bool on) {
    checkmarkImage->GetObject()->SetActive(on);
    shadowImage->GetObject()->SetActive(on);
    outlineImage->color = on ? outlineSelectedColor : outlineDeselectedColor;
}
