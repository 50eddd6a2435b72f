#include "app/media/GrownupInstructionsData.h"

const TextboxData& GrownupInstructionsData::ParsedGrownupPrompt() const {
    if (!parsedGrownupPrompt) parsedGrownupPrompt = TextboxData::ParseSoundButtonsAndGreyText(grownupPrompt);
    return *parsedGrownupPrompt;
}

const TextboxData& GrownupInstructionsData::ParsedHintPrompt() const {
    if (!parsedHintPrompt) parsedHintPrompt = TextboxData::ParseSoundButtonsAndGreyText(hintPrompt);
    return *parsedHintPrompt;
}
