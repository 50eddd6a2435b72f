// PlacementAssessmentCarouselSlide: one question of the placement assessment: letters that sound, or a text
// to read, and a Yes and a No that tell where they lead.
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

    void SetTexts(const PlacementAssessmentCarouselSlideData& data); // of the question and its answers
    void BuildSoundButtonContent(const std::vector<SoundFileType>& sounds);
    void BuildTextboxContent(const std::string& text, PlacementAssessmentTextType type);
    static std::string GetButtonSubtitle(int lessonNumber, Direction direction);

    std::vector<Held<UIView>> views; // of the buttons, or of the text
    int index = 0;
    bool isEndSlide = false; // a Yes ends the questions, too
};
