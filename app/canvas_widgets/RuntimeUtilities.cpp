#include "app/canvas_widgets/RuntimeUtilities.h"

#include "app/base/BuildInfo.h"

COMPONENT(OrientationHelper)
COMPONENT(VersionText)
COMPONENT(AnimationPlaySound)
COMPONENT(EmojiButtonController)

void OrientationHelper::Started() {
    orientation = Screen::Orientation();
    Screen::Changed.Add(*this, [this] {
        if (std::exchange(orientation, Screen::Orientation()) != Screen::Orientation())
            GetObject()->Send("OrientationChangedMsg", int(orientation));
    });
}

void VersionText::Started() {
    text->text = "v" + Device::AppVersion() + (BuildInfo::IsDevelopmentBuild() ? " (dev build)" : "");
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
    static const FieldNames names("emojiType, outlineImage, shadowImage, checkmarkImage, expandedText, "
                                  "outlineSelectedColor, outlineDeselectedColor, startSelected");
    archive.Each(names, emojiType, outlineImage, shadowImage, checkmarkImage, expandedText,
                 outlineSelectedColor, outlineDeselectedColor, startSelected);
}

void EmojiButtonController::SetSelected(bool on) {
    checkmarkImage->GetObject()->SetActive(on);
    shadowImage->GetObject()->SetActive(on);
    outlineImage->color = on ? outlineSelectedColor : outlineDeselectedColor;
}
