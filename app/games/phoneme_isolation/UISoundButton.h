// UISoundButton: shows the letters of the sound the host is asking for. A tap makes him ask again.
#pragma once

#include "app/games/phoneme_isolation/PhonemePosition.h"
#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"

class PhonemeIsolationGameManager;

class UISoundButton : public Script {
public:
    using Script::Initialize;
    void Initialize(PhonemePosition position, Asset<PhonemeSO> phoneme,
                    Ref<PhonemeIsolationGameManager> manager);
    // Initialize already shows the phoneme's letters.
    void SetPhonemeText(const std::string& letters) { text->text = letters; }
    Routine PlayIntroAudio(); // the host asks for the sound
    void OnButtonClicked();   // called by the button in the scene
    void SetButtonNotInteractableForTimeInterval(double seconds);
    void BeQuiet();                    // interrupts the host
    void Disable();                    // hides and silences the button
    Routine HoverOut(double duration); // the button floats off the screen

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    static constexpr float HoverDistance = 500; // in canvas units

    void Created() override { anchorPosition = GetObject()->localPosition; }

    Ref<CanvasButton> button;
    Ref<CanvasText> text;
    Ref<Object> orthography; // the line over a long vowel
    Vector3 anchorPosition;
    Asset<PhonemeSO> phoneme;
    PhonemePosition position = PhonemePosition::Beginning;
    Ref<PhonemeIsolationGameManager> manager;
};
