#include "app/curriculum/ActivityData.h"

#include "app/curriculum/PageFields.h"

void Field<std::shared_ptr<ActivityData>>::Visit(Archive& archive, std::shared_ptr<ActivityData>& activity) {
    if (!archive.IsReading()) throw std::logic_error("pages can only be read");
    activity = ActivityKinds::New(archive.Type());
    if (activity)
        archive.Record([&] { activity->Read(archive); });
    else
        archive.Report("there is no page '" + archive.Type() + "'");
}

ActivityData::ActivityData(ActivityType kind, bool needsInput)
    : requiresInputToComplete(needsInput), type(kind) {}

std::vector<SoundFileType> ActivityData::GetRequiredSoundFiles() const { return PromptSoundsAnd({}); }

std::vector<SoundFileType> ActivityData::PromptSoundsAnd(const std::vector<SoundFileType>& others) const {
    auto sounds = grownupInstructionsData.ParsedGrownupPrompt().GetSoundButtons();
    auto hints = grownupInstructionsData.ParsedHintPrompt().GetSoundButtons();
    sounds.insert(sounds.end(), hints.begin(), hints.end());
    sounds.insert(sounds.end(), others.begin(), others.end());
    return sounds;
}

void ActivityData::Read(Archive& archive) {
    EACH_FIELD(archive, id);
    archive("layout", activityTemplate);
    archive("tooltip", tooltipType);
    const bool typeHasInput = requiresInputToComplete; // still the default of the page's type
    archive("requiresInputToComplete", requiresInputToComplete);
    if (requiresInputToComplete && !typeHasInput) {
        archive.Report("a page of '" + EnumName(type) + "' has no input to wait for");
        requiresInputToComplete = false; // otherwise, Next would wait forever for the child
    }
    grownupInstructionsData.grownupPrompt = ReadText(archive, "say");
    grownupInstructionsData.hintPrompt = ReadText(archive, "hint");
    grownupInstructionsData.instructionsPrompt = ReadText(archive, "instructions");
}
