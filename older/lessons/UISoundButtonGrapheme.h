// UISoundButtonGrapheme: letters that say their sound when tapped.
#pragma once

#include "app/media/SoundFileType.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Script.h"

class UISoundButtonGrapheme : public Script {
public:
    static void Add(SoundFileType sound, const Ref<Object>& parent); // adds a copy of its template
    void Setup(SoundFileType sound);
    void OnSoundButtonClicked(); // ignored while the sound is playing

    const Messages& Handlers() const override;
    void Fields(Archive& archive) override;

private:
    std::string audioClip;
    Ref<CanvasText> phonemeText;
    Ref<Object> longVowel; // the mark for a vowel that says its own name
    Ref<Object> digraph;   // the mark for letters that make one sound together
};
