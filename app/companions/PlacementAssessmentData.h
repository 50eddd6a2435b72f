// The questions of the placement assessment, and the lessons to which answers lead, for authors to edit.
// Lessons are named by their numbers as people read them, from 1.
#pragma once

#include "app/media/SoundFileType.h"
#include "engine/assets/DataAsset.h"

ENUM(PlacementAssessmentTextType, IndividualLetters, Word, Phrase, Sentence)
ENUM(PlacementAssessmentMovementDirection, StartAt, SkipTo, StayAt, GoBackTo)
std::string GetDirectionString(PlacementAssessmentMovementDirection direction); // "skip to"
inline bool ChangesLesson(PlacementAssessmentMovementDirection direction) {
    using enum PlacementAssessmentMovementDirection;
    return direction == SkipTo || direction == GoBackTo;
}

struct SlideTexts {
    std::string headerText, contentText;
    FIELDS(headerText, contentText)
};

// A result: the lesson that fits, and two or three slides about it for each way there.
class PlacementAssessmentEndScreenSo : public DataAsset {
public:
    int placementLessonIndex = -1; // -1: none
    std::vector<SlideTexts> slideTextsForwards, slideTextsBackwards, slideTextsStay;
    FIELDS(placementLessonIndex, slideTextsForwards, slideTextsBackwards, slideTextsStay)
};

// A question. Without a result for a Yes, the next question follows.
class PlacementAssessmentSlideSo : public DataAsset {
public:
    PlacementAssessmentTextType assessmentType = PlacementAssessmentTextType::IndividualLetters;
    std::string assessmentText; // single letters, or what is to be read
    Asset<PlacementAssessmentEndScreenSo> placementIfNo, placementIfYes;
    FIELDS(assessmentType, assessmentText, placementIfNo, placementIfYes)

    int LessonIfYes() const { return placementIfYes ? placementIfYes->placementLessonIndex : -1; }
};

// A question as its slide shows it to the family of a child.
struct PlacementAssessmentCarouselSlideData {
    PlacementAssessmentTextType SlideType;
    std::string Text;
    std::vector<SoundFileType> SoundButtons; // of single letters
    int LessonToSkipToNo;
    PlacementAssessmentMovementDirection DirectionNo;
    int LessonToSkipToYes; // -1: the next question follows
    PlacementAssessmentMovementDirection DirectionYes;
    int SlideIndex;
    std::string ChildName;

    // A sound for each letter. What is none is logged, and becomes None.
    static std::vector<SoundFileType> SoundsOf(const std::string& letters);
};
