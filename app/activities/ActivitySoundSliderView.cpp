#include "app/activities/ActivitySoundSliderView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/qvui/events/LessonEvents.h"

ACTIVITY_VIEW(ActivitySoundSliderView, SoundSlider, SoundSliderOnboarding)

void ActivitySoundSliderView::OnDataUpdated() {
    Ref<Element> container = TopElement->Q("SoundSliderContainer");
    for (const SoundSliderData& data : Data().soundSliders) {
        auto& slider = sliders.emplace_back(SoundSliderView::Instantiate());
        slider->SetSoundSliderStyles(data);
        container->Add(slider->Top());
    }
    GrownupInstructions->FillSpaceBelow();
    container->On<GeometryChanged>(*this, [this, container](GeometryChanged&) {
        // The container is only as high as its sliders, so its own size doesn't say how large they can be.
        const Vector2 spaceBetweenBars = TopElement->Parent()->Box().Size();
        const Vector2 padding = container->Box().Size() - container->ContentBox().Size();
        SoundSliderView::FitInto(spaceBetweenBars - padding, sliders);
    });
}

void ActivitySoundSliderView::AddTooltips(TooltipType type, const std::vector<std::string>& texts) {
    switch (type) {
    case TooltipType::SayTheSoundSlowly:
        if (HasTexts(type, texts, 2)) PointAtSliders(texts);
        break;
    case TooltipType::ChildSaysTheLetterSound:
        if (HasTexts(type, texts, 1)) PointAtSliders({Data().UserData->Personalize(texts[0])});
        break;
    case TooltipType::KeepInMind:
        if (!HasTexts(type, texts, 1)) break;
        AddTooltip(texts[0], GrownupInstructions->TooltipAnchorHintSoundButton(), TooltipCorner::BottomLeft);
        DismissTooltipsOnMove();
        break;
    case TooltipType::GrownupDoesThis:
        if (HasTexts(type, texts, 1))
            AddTooltip(texts[0], GrownupInstructions->TooltipAnchorInstructionText(), TooltipCorner::TopLeft);
        break;
    default:
        break;
    }
}

// A page may have fewer sliders than texts.
void ActivitySoundSliderView::PointAtSliders(const std::vector<std::string>& texts) {
    for (size_t i = 0; i < std::min(texts.size(), sliders.size()); ++i)
        AddTooltip(texts[i], sliders[i]->TooltipAnchor(), TooltipCorner::TopLeft);
    DismissTooltipsOnMove();
}

void ActivitySoundSliderView::DismissTooltipsOnMove() {
    LessonEvents::TooltipIndexShown.Add(*this, [this](int index) {
        if (index < int(sliders.size())) sliders[size_t(index)]->SetHasTooltip();
    });
}
