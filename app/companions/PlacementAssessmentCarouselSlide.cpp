#include "app/companions/PlacementAssessmentCarouselSlide.h"

#include "app/base/ChildDataHelpers.h"
#include "app/media/ButtonSound.h"
#include "app/media/SoundButtonData.h"
#include "app/media/Textbox.h"
#include "app/qvui/events/PlacementAssessmentEvents.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Language.h"
#include "engine/ui/Label.h"

using Events = PlacementAssessmentEvents;
using enum PlacementAssessmentTextType;

void PlacementAssessmentCarouselSlide::SetVisualElements() {
    for (auto look : {StyleClassConsts::DontShrink, StyleClassConsts::Grow, StyleClassConsts::FullWidth})
        TopElement->AddClass(look);
}

void PlacementAssessmentCarouselSlide::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("LeftButton"), [this] { Events::OpenEndScreen(index, false); });
    WhenTapped(TopElement->Q("RightButton"), [this] {
        if (isEndSlide)
            Events::OpenEndScreen(index, true);
        else
            Events::GotoNextMainSlide();
    });
}

void PlacementAssessmentCarouselSlide::BuildSlide(const PlacementAssessmentCarouselSlideData& data) {
    SetupUniversalSlideData(data.SlideIndex, data.LessonToSkipToNo, data.DirectionNo, data.LessonToSkipToYes,
                            data.DirectionYes);
    TopElement->AddClass("placement-question--" + LowerAscii(EnumName(data.SlideType)));
    if (data.SlideType == IndividualLetters)
        BuildSoundButtonContent(data.SoundButtons, data.ChildName);
    else
        BuildTextboxContent(data.Text, data.ChildName, data.SlideType);
}

void PlacementAssessmentCarouselSlide::SetupUniversalSlideData(int slideIndex, int lessonToSkipToNo,
                                                               Direction directionNo, int lessonToSkipToYes,
                                                               Direction directionYes) {
    index = slideIndex;
    isEndSlide = lessonToSkipToYes >= 0;
    TopElement->Q<Label>("LeftSubtitle")->SetText(GetButtonSubtitle(lessonToSkipToNo, directionNo));
    TopElement->Q<Label>("RightSubtitle")
        ->SetText(isEndSlide ? GetButtonSubtitle(lessonToSkipToYes, directionYes) : "Next question");
}

std::string PlacementAssessmentCarouselSlide::GetButtonSubtitle(int lessonNumber, Direction direction) {
    static constexpr const char* ways[] = {"Start at", "Skip to", "Stay at", "Go back to"};
    return fmt::format("{} lesson\u00A0{}", ways[int(direction)], lessonNumber);
}

void PlacementAssessmentCarouselSlide::SetHeader(const std::string& text, const std::string& childName) {
    TopElement->Q<Label>("HeaderLabel")->SetText(ChildDataHelpers::InsertChildData(text, childName, ""));
}

// Each letter takes a copy of the place that the layout keeps for the content.
void PlacementAssessmentCarouselSlide::BuildSoundButtonContent(const std::vector<SoundFileType>& sounds,
                                                               const std::string& childName) {
    SetHeader(sounds.size() == 1 ? "Does {childname} know the sound this letter makes?"
                                 : "Does {childname} know the sound each of these letters makes?",
              childName);
    const Ref<Element> content = TopElement->Q("Content"), row = content->Parent();
    for (auto sound : sounds) {
        GraphemeData grapheme;
        try {
            grapheme = SoundButtonData::GetGrapheme(sound);
        } catch (const std::out_of_range& error) {
            Log::Error("Could not find grapheme data for sound button {}: {}", EnumName(sound), error.what());
            continue;
        }
        auto place = row->Add<Element>();
        for (auto& look : content->Classes()) place->AddClass(look);

        auto letters = GraphemeView::Instantiate();
        letters->SetGraphemeStyles({.letter = Language::Upper(grapheme.letter) + grapheme.letter});
        letters->SetGraphemeSize(GraphemeTextSize::Medium);
        place->Add(letters->Top());
        auto button = ButtonSound::Instantiate();
        button->SetButtonStyles(sound);
        place->Add(button->Top());
        views.insert(views.end(), {letters, button});
    }
    content->RemoveFromParent();
}

void PlacementAssessmentCarouselSlide::BuildTextboxContent(const std::string& text,
                                                           const std::string& childName,
                                                           PlacementAssessmentTextType type) {
    SetHeader(type == Word     ? "Can {childname} read this word?"
              : type == Phrase ? "Can {childname} read this phrase?"
                               : "Can {childname} read this sentence?",
              childName);
    auto box = Textbox::Instantiate();
    box->BuildTextbox(text);
    box->SetExtraPadding(true);
    box->SetIconHidden(true);
    if (type == Sentence)
        box->SetLargeText(true);
    else
        box->SetEnormousText(true);
    TopElement->Q("Content")->Add(box->Top());
    views.push_back(box);
}
