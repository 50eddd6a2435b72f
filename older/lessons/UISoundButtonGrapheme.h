// UISoundButtonGrapheme: letters that can be tapped, and then say their sound.
#pragma once

#include "app/media/SoundFileType.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class UISoundButtonGrapheme : public Script {
public:
    void Setup(SoundFileType sound);
    void OnSoundButtonClicked(); // nothing happens while it sounds

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    std::string audioClip;
    Ref<CanvasText> phonemeText;
    Ref<Object> longVowel; // the mark of a sound that is a vowel's own name
    Ref<Object> digraph;   // and of letters that make one sound
};
