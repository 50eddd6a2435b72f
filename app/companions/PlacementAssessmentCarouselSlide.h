// PlacementAssessmentCarouselSlide: a question in the placement assessment: letters with their sounds, or a
// text to read, plus Yes and No buttons that say where they lead. An answer raises
// PlacementAssessmentEvents::OpenEndScreen if it ends the assessment, as a No always does, or else
// GotoNextMainSlide.
#pragma once

#include "app/companions/PlacementAssessmentData.h"
#include "app/qvui/CarouselItem.h"

class PlacementAssessmentCarouselSlide : public CarouselItem {
public:
    using CarouselItem::CarouselItem;

    void BuildSlide(const PlacementAssessmentCarouselSlideData& data);

protected:
    void SetVisualElements() override;
    void RegisterButtonCallbacks() override;

private:
    using Direction = PlacementAssessmentMovementDirection;

    void SetTexts(const PlacementAssessmentCarouselSlideData& data); // for the question and its answers
    void BuildSoundButtonContent(const std::vector<SoundFileType>& sounds);
    void BuildTextboxContent(const std::string& text, PlacementAssessmentTextType type);
    static std::string GetButtonSubtitle(int lessonNumber, Direction direction);

    std::vector<Held<UIView>> views; // the sound buttons, or the text
    int index = 0;                   // the question's
    bool isEndSlide = false;         // if false, a Yes leads to the next question
};
