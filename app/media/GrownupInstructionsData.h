// GrownupInstructionsData: the grown-up's prompt, hint and instructions on one page of a lesson.
#pragma once

#include "app/media/TextboxData.h"

struct GrownupInstructionsData {
    // Uses the markup of TextboxData and may contain {child}, {child-objPronoun} and {child-subjPronoun}.
    std::string grownupPrompt;
    std::string hintPrompt;
    std::string instructionsPrompt; // plain text for the top bar; may contain {childname}

    // Parsed only once. Make a copy to fill in the child's name.
    const TextboxData& ParsedGrownupPrompt() const;
    const TextboxData& ParsedHintPrompt() const;

private:
    mutable std::optional<TextboxData> parsedGrownupPrompt, parsedHintPrompt;
};
