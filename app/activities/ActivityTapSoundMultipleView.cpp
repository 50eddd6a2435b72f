#include "app/activities/ActivityTapSoundMultipleView.h"

#include "app/lessons/ActivityViews.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/base/Clock.h"
#include "engine/sound/SoundClip.h"
#include "engine/ui/InlineStyle.h"

ACTIVITY_VIEW(ActivityTapSoundMultipleView, TapSoundMultiple)

// In page points.
static constexpr float ImageWidth = 170, Height = 190;

static constexpr double MinPressTime = 0.03; // in seconds; shorter touches count as accidents
static constexpr const char* ClassActive = "tap-sound-multiple__image--active";

void ActivityTapSoundMultipleView::OnDataUpdated() {
    const size_t count = Data().images.size();
    if (count < 1 || count > MaxImageCount) throw std::invalid_argument("There is room for 1 to 4 pictures");
    ScaleToFit(ImageWidth * float(count), Height);
    for (size_t i = 0; i < count; ++i) ShowImage(i);
    if (Data().isIntro) TopElement->Q("ImageSpacer")->SetDisplayed(true);
}

void ActivityTapSoundMultipleView::ShowImage(size_t index) {
    const std::string number = std::to_string(index + 1);
    const Ref<Element> container = TopElement->Q("ImageContainer" + number);
    container->SetDisplayed(true);

    const auto picture = LoadPicture(Data().images[index].sprite);
    for (const char* part : {"ImageShadow", "Image"}) {
        const Ref<Element> shown = TopElement->Q(part + number);
        shown->Style().backgroundImage = picture;
        shown->Style().aspectRatio = picture->Size().x / picture->Size().y;
    }
    imageElements[index] = TopElement->Q("Image" + number);
    if (!Data().isIntro) return MakeTappable(index);
    // In an introduction, the pictures of a pair are close together. An odd number of pictures has no pairs.
    const bool hasPairs = Data().images.size() % 2 == 0;
    const bool isLeft = index % 2 == 0;
    if (hasPairs)
        container->AddClass(isLeft ? "tap-sound-multiple__image-container--left-pair-member"
                                   : "tap-sound-multiple__image-container--right-pair-member");
}

void ActivityTapSoundMultipleView::MakeTappable(size_t index) {
    const Ref<Element> image = imageElements[index];
    const Ref<Element> touchArea = image->Parent(); // stays still while the picture reacts
    const auto clip = Resources::Load<SoundClip>(Data().images[index].audioClip);
    touchArea->On<PointerDown>(*this, [this, index, image](PointerDown& event) {
        pressStartTimes[index][event.pointer] = Clock::Time();
        image->AddClass(ClassActive);
    });
    touchArea->On<PointerUp>(*this, [this, index, clip](PointerUp& event) {
        const double pressSeconds = EndPress(index, event.pointer);
        if (pressSeconds >= MinPressTime) LessonEvents::PlayOneShotClip(clip);
    });
    touchArea->On<PointerLeave>(*this, [=, this](PointerLeave& event) { EndPress(index, event.pointer); });
    touchArea->On<PointerCancel>(*this, [=, this](PointerCancel& event) { EndPress(index, event.pointer); });
}

double ActivityTapSoundMultipleView::EndPress(size_t index, int finger) {
    std::map<int, double>& startTimes = pressStartTimes[index];
    const auto press = startTimes.find(finger);
    if (press == startTimes.end()) return 0; // the finger has already left the picture
    const double seconds = Clock::Time() - press->second;
    startTimes.erase(press);
    if (startTimes.empty()) imageElements[index]->RemoveClass(ClassActive);
    return seconds;
}
