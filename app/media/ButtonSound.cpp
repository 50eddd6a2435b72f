#include "app/media/ButtonSound.h"

#include "app/media/GraphemeView.h"
#include "app/media/SoundButtonData.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/LayoutTemplate.h"

Held<ButtonSound> ButtonSound::Instantiate(bool hideOnAwake) {
    auto element = Resources::Load<LayoutTemplate>("Layouts/Components/SoundButton")->Instantiate();
    element->SetName("SoundButtonTemplate");
    return Make<ButtonSound>(element, hideOnAwake);
}

void ButtonSound::RegisterButtonCallbacks() {
    TopElement->On<PointerDown>(*this, [this](PointerDown& event) {
        TopElement->AddClass("sound-button--active");
        TopElement->CapturePointer(event.pointer);
    });
    // Plays the sound wherever the finger lifts, unless a scrolling page has captured the finger.
    TopElement->On<PointerUp>(*this, [this](PointerUp& event) {
        if (!TopElement->HoldsPointer(event.pointer)) return;
        TopElement->ReleasePointer(event.pointer);
        LessonEvents::PlayOneShot(soundFileType);
    });
    TopElement->On<CaptureLost>(
        *this, [this](CaptureLost&) { TopElement->RemoveClass("sound-button--active"); }, Phase::Target);
}

void ButtonSound::SetButtonStyles(SoundFileType type, bool hideBackground, bool dropDown) {
    soundFileType = type;
    GraphemeData grapheme = SoundButtonData::GetGrapheme(type);
    // Only held sounds, such as "mmm", have three letters. They're shown as one letter with a line below it.
    const bool isHeld = grapheme.letter.size() == 3;
    if (isHeld) grapheme.letter.resize(1);
    TopElement->SetClass("sound-button--has-triple-letters", isHeld);
    TopElement->SetClass("sound-button--hide-background", hideBackground);
    TopElement->SetClass("sound-button--drop-down", dropDown);
    ShowLetters({grapheme});
}

void ButtonSound::ShowLetters(const std::vector<GraphemeData>& letters) {
    const auto row = TopElement->Q("Letters");
    row->Clear();
    for (auto& letter : letters) GraphemeView::AddTo(row, letter, GraphemeTextSize::Small);
}
