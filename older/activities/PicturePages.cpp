#include "older/activities/PicturePages.h"

#include "engine/base/Text.h"
#include "older/lessons/LessonActivities.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UILessonActivityOnboardingDefault)
COMPONENT(UILessonActivityOnboardingOneImage)
COMPONENT(UILessonActivityOnboardingThreeCards)
COMPONENT(UILessonActivityOnboardingThreeCol)
COMPONENT(UILessonActivityImageText)

void PicturePage::Fields(Archive& archive) {
    UILessonActivity::Fields(archive);
    EACH_FIELD(archive, title, subTitle, images, labels);
}

void PicturePage::Setup(Ref<Object> activityOwner, Ref<LessonActivityInfo> activityInfo) {
    UILessonActivity::Setup(activityOwner, activityInfo);
    const Contents contents = Read();
    UIHelpers::ShowText(title, contents.title);
    UIHelpers::ShowText(subTitle, contents.subTitle);
    for (size_t i = 0; i < std::min(images.size(), contents.images.size()); ++i)
        images[i]->sprite = contents.images[i];
    for (size_t i = 0; i < std::min(labels.size(), contents.labels.size()); ++i)
        UIHelpers::ShowText(labels[i], contents.labels[i]);
}

PicturePage::Contents UILessonActivityOnboardingDefault::Read() const {
    const auto& info = Info<LessonActivityOnboardingDefault>();
    return {info.OnboardingTitle, info.OnboardingSubtitle, {info.OnboardingImage}, {}};
}

PicturePage::Contents UILessonActivityOnboardingOneImage::Read() const {
    const auto& info = Info<LessonActivityOnboardingOneImage>();
    return {info.OnboardingTitle, "", {info.OnboardingImage}, {}};
}

PicturePage::Contents UILessonActivityOnboardingThreeCards::Read() const {
    const auto& info = Info<LessonActivityOnboardingThreeCards>();
    return {info.OnboardingTitle,
            info.OnboardingSubtitle,
            {},
            {info.OnboardingCardOneText, info.OnboardingCardTwoText, info.OnboardingCardThreeText}};
}

PicturePage::Contents UILessonActivityOnboardingThreeCol::Read() const {
    const auto& info = Info<LessonActivityOnboardingThreeCol>();
    return {info.OnboardingTitle,
            info.OnboardingSubtitle,
            {info.OnboardingImageOne, info.OnboardingImageTwo, info.OnboardingImageThree},
            {info.OnboardingImageOneText, info.OnboardingImageTwoText, info.OnboardingImageThreeText}};
}

// Authors write line breaks as a backslash followed by n.
PicturePage::Contents UILessonActivityImageText::Read() const {
    const auto& info = Info<LessonActivityImageText>();
    return {Replace(info.HeaderText, "\\n", "\n"), Replace(info.BodyText, "\\n", "\n"), {info.Image}, {}};
}
