// The questions in the placement assessment and the lessons the answers lead to, for authors to edit. Lessons
// are numbered from 1, as shown to users.
#pragma once

#include "app/media/SoundFileType.h"
#include "engine/assets/DataAsset.h"

ENUM(PlacementAssessmentTextType, IndividualLetters, Word, Phrase, Sentence)
ENUM(PlacementAssessmentMovementDirection, StartAt, SkipTo, StayAt, GoBackTo)
std::string GetDirectionString(PlacementAssessmentMovementDirection direction); // such as "skip to"
inline bool ChangesLesson(PlacementAssessmentMovementDirection direction) {
    using enum PlacementAssessmentMovementDirection;
    return direction == SkipTo || direction == GoBackTo;
}

struct SlideTexts {
    std::string headerText, contentText;
    FIELDS(headerText, contentText)
};

// A result: the right lesson, with two or three slides for each direction.
class PlacementAssessmentEndScreenSo : public DataAsset {
public:
    int placementLessonIndex = -1; // despite its name, a lesson number, counted from 1; -1 if none
    std::vector<SlideTexts> slideTextsForwards, slideTextsBackwards, slideTextsStay;
    FIELDS(placementLessonIndex, slideTextsForwards, slideTextsBackwards, slideTextsStay)
};

// A question. If Yes has no result, it leads to the next question.
class PlacementAssessmentSlideSo : public DataAsset {
public:
    PlacementAssessmentTextType assessmentType = PlacementAssessmentTextType::IndividualLetters;
    std::string assessmentText; // single letters, or the text to read
    Asset<PlacementAssessmentEndScreenSo> placementIfNo, placementIfYes;
    FIELDS(assessmentType, assessmentText, placementIfNo, placementIfYes)

    int LessonIfYes() const { return placementIfYes ? placementIfYes->placementLessonIndex : -1; }
};

// A question as its slide shows it to the family.
struct PlacementAssessmentCarouselSlideData {
    PlacementAssessmentTextType SlideType;
    std::string Text;
    std::vector<SoundFileType> SoundButtons; // one per letter; empty if there is a text to read
    int LessonToSkipToNo;                    // the lesson that a No leads to
    PlacementAssessmentMovementDirection DirectionNo;
    int LessonToSkipToYes; // the lesson that a Yes leads to; -1 if the next question follows
    PlacementAssessmentMovementDirection DirectionYes; // unused if the next question follows
    int SlideIndex;
    std::string ChildName;

    // Returns a sound for each letter. Anything else is logged and becomes None.
    static std::vector<SoundFileType> SoundsOf(const std::string& letters);
};
