// AboutChild: text about a child on the pages for grown-ups. In layouts, it contains placeholders and is in
// labels with the style class "gz-about-child":
//
//     <Label class="words gz-about-child" text="{childnames} teacher is"/>
#pragma once

#include "app/user/ChildModel.h"
#include "engine/ui/Element.h"

#include <map>

struct AboutChild {
    // `otherPlaceholders` contains the page's own placeholders and their text.
    static void Fill(const Ref<Element>& page, const ChildModel& child,
                     const std::map<std::string, std::string, std::less<>>& otherPlaceholders = {});
    static std::string Lesson(const ChildModel& child); // "Lesson 13"
};
