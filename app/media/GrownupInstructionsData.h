// GrownupInstructionsData: what the grown-up says, does and may add on one page of a lesson.
#pragma once

#include "app/media/TextboxData.h"

struct GrownupInstructionsData {
    // In the markup of TextboxData; may hold {child}, {child-objPronoun} and {child-subjPronoun}.
    std::string grownupPrompt;
    std::string hintPrompt;
    std::string instructionsPrompt; // plain, for the top bar; may hold {childname}

    // Parsed once. Whoever fills in the child's name does so in a copy.
    const TextboxData& ParsedGrownupPrompt() const;
    const TextboxData& ParsedHintPrompt() const;

private:
    mutable std::optional<TextboxData> parsedGrownupPrompt, parsedHintPrompt;
};
