// AboutChild: what pages for grown-ups say about a child. Layouts write it with placeholders, in labels of
// the style class "gz-about-child":
//
//     <Label class="words gz-about-child" text="{childnames} teacher is"/>
#pragma once

#include "app/user/ChildModel.h"
#include "engine/ui/Element.h"

#include <map>

struct AboutChild {
    // `others` are placeholders of the page, with their texts.
    static void Fill(const Ref<Element>& page, const ChildModel& child,
                     const std::map<std::string, std::string, std::less<>>& others = {});
    static std::string Lesson(const ChildModel& child); // "Lesson 13"
};
