#include "older/lessons/UISoundButtonGrapheme.h"

#include "app/media/SoundButtonData.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundSource.h"
#include "older/widgets/UIHelpers.h"

COMPONENT(UISoundButtonGrapheme)

const Messages& UISoundButtonGrapheme::Handlers() const {
    static const Messages all{{"OnSoundButtonClicked", &UISoundButtonGrapheme::OnSoundButtonClicked}};
    return all;
}

void UISoundButtonGrapheme::Fields(Archive& archive) {
    EACH_FIELD(archive, audioClip, phonemeText, longVowel, digraph);
}

void UISoundButtonGrapheme::Add(SoundFileType sound, const Ref<Object>& parent) {
    const auto buttonTemplate = Resources::Load<ObjectTemplate>("UI/Lessons/Sound Button");
    buttonTemplate->Instantiate(parent)->Get<UISoundButtonGrapheme>()->Setup(sound);
}

void UISoundButtonGrapheme::Setup(SoundFileType sound) {
    audioClip = SoundButtonData::GetPath(sound);
    if (!SoundButtonData::HasGrapheme(sound)) return;
    const GraphemeData grapheme = SoundButtonData::GetGrapheme(sound);
    phonemeText->text = grapheme.letter;
    UIHelpers::Show(longVowel, grapheme.topStyle == GraphemeTopStyle::Long);
    UIHelpers::Show(digraph, grapheme.topStyle == GraphemeTopStyle::Digraph);
}

void UISoundButtonGrapheme::OnSoundButtonClicked() {
    const auto source = GetObject()->Get<SoundSource>();
    if (!source->IsPlaying()) source->PlayOnce(Resources::Load<SoundClip>(audioClip));
}
