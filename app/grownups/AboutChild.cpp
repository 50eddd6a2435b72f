#include "app/grownups/AboutChild.h"

#include "app/base/ChildDataHelpers.h"
#include "app/curriculum/LessonDataManager.h"
#include "engine/ui/Label.h"

// A label's value holds its text with the placeholders.
void AboutChild::Fill(const Ref<Element>& page, const ChildModel& child,
                      const std::map<std::string, std::string, std::less<>>& others) {
    for (auto& label : page->QAll<Label>({}, "gz-about-child")) {
        if (!label->value.has_value()) label->value = label->Text();
        label->SetText(ChildDataHelpers::InsertChildData(std::any_cast<std::string>(label->value),
                                                         child.childsName, child.childsGender, others));
    }
}

std::string AboutChild::Lesson(const ChildModel& child) {
    return "Lesson " + std::to_string(LessonDataManager::LessonNumber(child.CurrentLessonIndex()));
}
