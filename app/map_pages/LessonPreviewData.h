// LessonPreviewData: what the card over the map says about a lesson.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/map_pages/StoneState.h"

ENUM(LessonPreviewStatus, Available, Completed, InProgress, Locked, Tomorrow)

struct LessonPreviewData {
    int lessonIndex = 0; // in the lesson sequence
    int humanReadableIndex = 1;
    bool isGrownupLesson = false;
    Lesson lesson;
    std::string childsName, childsGender;
    StoneState state = StoneState::AVAILABLE;
    std::vector<GrownupGuideTaskType> unreadGrownupGuideTaskTypes;

    // Depends on the stone's state, the child's progress and the time.
    LessonPreviewStatus status() const;
    bool HasGuidesToRead() const;

    struct Look {
        std::string classes, text; // style classes, separated by spaces
    };
    Look ClassnameAndTextForStatus() const;
    Look ClassesAndTextForPrimaryButton() const;
    Look ClassAndTextForSecondaryButton() const;

    // Shows bold words in the given color, such as "#221750".
    std::string ProcessLessonDescription(const std::string& boldColor) const;
};
