// FtueTexts: onboarding text and pictures that depend on the family. In layouts, text contains placeholders,
// and the style class "child-avatar" marks where the child's avatar goes.
#pragma once

#include "engine/ui/Label.h"

class FtueChildModel;

struct FtueTexts {
    // Sets text with placeholders. It appears after the next call to Personalize.
    static void Set(const Ref<TextElement>& label, std::string text);
    // Fills the page's labels with the app's reply to an answer, from content/Onboarding/Responses.xml.
    static void FillReply(const Ref<Element>& page, std::string_view replyName, std::string_view answer);
    // Fills in the page's placeholders and the child's avatar with what's known so far.
    static void Personalize(const Ref<Element>& page, const FtueChildModel& answers);
};
