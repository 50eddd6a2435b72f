#include "app/grownups/AboutChild.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "engine/ui/Label.h"

void AboutChild::Fill(const Ref<Element>& page, const ChildModel& child,
                      const std::map<std::string, std::string, std::less<>>& otherPlaceholders) {
    for (auto& label : page->QAll<Label>({}, "gz-about-child")) {
        // The label's value keeps the text with its placeholders, for the next child.
        if (!label->value.has_value()) label->value = label->Text();
        const auto textWithPlaceholders = std::any_cast<std::string>(label->value);
        label->SetText(ChildDataHelpers::InsertChildData(textWithPlaceholders, child.childsName,
                                                         child.childsGender, otherPlaceholders));
    }
}

std::string AboutChild::Lesson(const ChildModel& child) {
    return "Lesson " + std::to_string(LessonDataManager::LessonNumber(child.CurrentLessonIndex()));
}
