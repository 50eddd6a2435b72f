// FtueTexts: texts and pictures of onboarding that speak of the family. Layouts write them with placeholders
// and mark where the child's avatar stands with the style class "child-avatar".
#pragma once

#include "engine/ui/Label.h"

class FtueChildModel;

struct FtueTexts {
    // A new text with placeholders, which shows from the next Personalize on.
    static void Set(const Ref<TextElement>& label, std::string text);
    // Fills labels of the page with what a reply of content/Onboarding/Responses.xml says to the answer.
    static void Answer(const Ref<Element>& page, std::string_view reply, std::string_view answer);
    // Says everything in it with what is known by now.
    static void Personalize(const Ref<Element>& page, const FtueChildModel& family);
};
