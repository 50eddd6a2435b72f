#include "older/activities/TapSounds.h"

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/motion/ObjectTweens.h"
#include "engine/sound/SoundSource.h"
#include "older/lessons/LessonActivities.h"

COMPONENT(UILessonActivityTapSound)
COMPONENT(UILessonActivityTapSoundMultiple)

void UILessonActivityTapSound::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, textObject);
}

void UILessonActivityTapSound::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    textObject.Fill(Info<LessonActivityTapSound>().Text);
}

void UILessonActivityTapSoundMultiple::Fields(Archive& archive) {
    UILessonActivityModeled::Fields(archive);
    EACH_FIELD(archive, holder, pictureTemplate);
}

void UILessonActivityTapSoundMultiple::Setup(Ref<Object> activityOwner,
                                             Ref<LessonActivityInfo> activityInfo) {
    static constexpr float Overlap = 160, Tilt = 3;
    UILessonActivityModeled::Setup(activityOwner, activityInfo);
    const auto& info = Info<LessonActivityTapSoundMultiple>();
    const auto loadedTemplate = Resources::Load<ObjectTemplate>(pictureTemplate);
    for (int i = 0; i < int(info.TapImages.size()); ++i) {
        const Ref<Object> picture = loadedTemplate->Instantiate(holder);
        picture->Get<CanvasImage>()->sprite = info.TapImages[size_t(i)];
        picture->Get<CanvasButton>()->Clicked.Add(*this, [this, i] { OnSoundButtonClicked(i); });
        if (info.IsIntro) picture->SetLocalRotation(i % 2 == 0 ? Tilt : -Tilt);
        pictures.push_back(picture);
    }
    if (info.IsIntro) holder->Get<CanvasFlow>()->spacing.x = -Overlap;
}

void UILessonActivityTapSoundMultiple::OnSoundButtonClicked(int whichSound) {
    const std::string& clip = AtOrFirst(Info<LessonActivityTapSoundMultiple>().TapSounds, whichSound);
    GetObject()->Get<SoundSource>()->PlayOnce(Resources::Load<SoundClip>(clip));
}

ModelingSteps UILessonActivityTapSoundMultiple::Steps() {
    ModelingSteps steps;
    for (const std::string& clip : Info<LessonActivityTapSoundMultiple>().IntroClips) {
        const size_t picture = steps.size(); // each clip is about one picture
        steps.push_back({clip, [this, picture](float) { Hop(picture); }});
    }
    return steps;
}

void UILessonActivityTapSoundMultiple::Hop(size_t picture) {
    if (picture < pictures.size()) ObjectTweens::PunchScale(pictures[picture], {0.2f, 0.2f, 0}, 0.6);
}
