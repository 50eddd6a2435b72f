#include "app/map_pages/LessonPreviewData.h"

#include "app/base/ChildDataHelpers.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/device/Language.h"

using Status = LessonPreviewStatus;

LessonPreviewStatus LessonPreviewData::status() const {
    const auto child = Child();
    const bool hasBegun = child && child->CurrentTaskIndex() > 0;
    const Status statusIfOpen = hasBegun ? Status::InProgress : Status::Available;
    const bool opensTomorrow = child && child->IsNextLessonTimelocked();
    switch (state) {
    case StoneState::AVAILABLE:
        return statusIfOpen;
    case StoneState::TOMORROW: // if the map has been open overnight, the lesson is unlocked by now
        return opensTomorrow ? Status::Tomorrow : statusIfOpen;
    case StoneState::COMPLETED:
    case StoneState::JUST_COMPLETED:
        return Status::Completed;
    case StoneState::LOCKED: // grown-ups can open their own lessons at any time
        return isGrownupLesson ? statusIfOpen : Status::Locked;
    case StoneState::FUTURE:
        return opensTomorrow ? Status::Tomorrow : Status::Available;
    case StoneState::HIDDEN:
        break;
    }
    return Status::Available;
}

bool LessonPreviewData::HasGuidesToRead() const {
    const bool isOpen = status() == Status::Available || status() == Status::InProgress;
    return isOpen && !unreadGrownupGuideTaskTypes.empty();
}

LessonPreviewData::Look LessonPreviewData::ClassnameAndTextForStatus() const {
    if (isGrownupLesson) return {"preview-modal--grownup", ""};
    switch (status()) {
    case Status::Available:
        return {"preview-modal--available", "Available now"};
    case Status::Completed:
        return {"preview-modal--completed", "Completed"};
    case Status::InProgress:
        return {"preview-modal--in-progress", "In progress"};
    case Status::Locked:
        return {"preview-modal--locked", "Complete previous lessons first"};
    case Status::Tomorrow:
        return {"preview-modal--tomorrow", "Available tomorrow"};
    }
    return {};
}

LessonPreviewData::Look LessonPreviewData::ClassesAndTextForPrimaryButton() const {
    switch (status()) {
    case Status::Available:
        return {"button--green button--avatar-icon", "Start"};
    case Status::Completed:
        return {"button--outline-white button--avatar-icon", "Play again"};
    case Status::InProgress:
        return {"button--green button--avatar-icon", "Continue"};
    case Status::Locked:
        return {"hide", ""};
    case Status::Tomorrow:
        return {"button--slide-to-unlock", "Unlock early"};
    }
    return {};
}

LessonPreviewData::Look LessonPreviewData::ClassAndTextForSecondaryButton() const {
    if (status() == Status::Completed) return {"hide", ""};
    if (status() == Status::Available && isGrownupLesson) return {"hide", ""};
    return {"button--outline-white button--preview-icon", "Preview"};
}

std::string LessonPreviewData::ProcessLessonDescription(const std::string& boldColor) const {
    constexpr int maxNameLength = 20;
    std::string text = Replace(lesson.description, "<b>", "<b><color=" + boldColor + ">");
    text = Replace(text, "</b>", "</color></b>");
    return ChildDataHelpers::InsertChildData(text, Language::Truncate(childsName, maxNameLength),
                                             childsGender);
}
