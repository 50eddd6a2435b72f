// LessonPreviewData: a lesson as the card over the map tells of it.
#pragma once

#include "app/curriculum/LessonSequenceSO.h"
#include "app/map_pages/StoneState.h"

ENUM(LessonPreviewStatus, Available, Completed, InProgress, Locked, Tomorrow)

struct LessonPreviewData {
    int lessonIndex = 0; // in the sequence
    int humanReadableIndex = 1;
    bool isGrownupLesson = false;
    Lesson lesson;
    std::string childsName, childsGender;
    StoneState state = StoneState::AVAILABLE;
    std::vector<GrownupGuideTaskType> unreadGrownupGuideTaskTypes;

    LessonPreviewStatus status() const;
    bool HasGuidesToRead() const;

    struct Look {
        std::string classes, text; // style classes with spaces between them
    };
    Look ClassnameAndTextForStatus() const;
    Look ClassesAndTextForPrimaryButton() const;
    Look ClassAndTextForSecondaryButton() const;

    // With bold words in a colour such as "#221750".
    std::string ProcessLessonDescription(const std::string& boldColor) const;
};
