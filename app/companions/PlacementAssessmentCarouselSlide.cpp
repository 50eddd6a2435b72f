#include "app/companions/PlacementAssessmentCarouselSlide.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/media/ButtonSound.h"
#include "app/media/GraphemeView.h"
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
    TopElement->AddClass(StyleClassConsts::DontShrink);
    TopElement->AddClass(StyleClassConsts::Grow);
    TopElement->AddClass(StyleClassConsts::FullWidth);
}

void PlacementAssessmentCarouselSlide::RegisterButtonCallbacks() {
    WhenTapped(TopElement->Q("LeftButton"), [this] { Events::OpenEndScreen(index, /*didAnswerYes*/ false); });
    WhenTapped(TopElement->Q("RightButton"), [this] {
        if (isEndSlide)
            Events::OpenEndScreen(index, /*didAnswerYes*/ true);
        else
            Events::GotoNextMainSlide();
    });
}

void PlacementAssessmentCarouselSlide::BuildSlide(const PlacementAssessmentCarouselSlideData& data) {
    index = data.SlideIndex;
    isEndSlide = data.LessonToSkipToYes >= 0;
    SetTexts(data);
    TopElement->AddClass("placement-question--" + LowerAscii(EnumName(data.SlideType)));
    if (data.SlideType == IndividualLetters)
        BuildSoundButtonContent(data.SoundButtons);
    else
        BuildTextboxContent(data.Text, data.SlideType);
}

static const char* Question(const PlacementAssessmentCarouselSlideData& data) {
    switch (data.SlideType) {
    case IndividualLetters:
        return data.SoundButtons.size() == 1 ? "Does {childname} know the sound this letter makes?"
                                             : "Does {childname} know the sound each of these letters makes?";
    case Word:
        return "Can {childname} read this word?";
    case Phrase:
        return "Can {childname} read this phrase?";
    case Sentence:
        return "Can {childname} read this sentence?";
    }
    return "";
}

void PlacementAssessmentCarouselSlide::SetTexts(const PlacementAssessmentCarouselSlideData& data) {
    TopElement->Q<Label>("HeaderLabel")
        ->SetText(ChildDataHelpers::InsertChildData(Question(data), data.ChildName, /*gender*/ ""));
    // The left button means No, which always ends the assessment. The right one means Yes.
    TopElement->Q<Label>("LeftSubtitle")->SetText(GetButtonSubtitle(data.LessonToSkipToNo, data.DirectionNo));
    TopElement->Q<Label>("RightSubtitle")
        ->SetText(isEndSlide ? GetButtonSubtitle(data.LessonToSkipToYes, data.DirectionYes)
                             : "Next question");
}

std::string PlacementAssessmentCarouselSlide::GetButtonSubtitle(int lessonNumber, Direction direction) {
    const std::string movement = HelpersAndExtensions::CapitalizeFirstLetter(GetDirectionString(direction));
    return fmt::format("{} lesson\u00A0{}", movement, lessonNumber);
}

static std::optional<GraphemeData> FindGrapheme(SoundFileType sound) {
    try {
        return SoundButtonData::GetGrapheme(sound);
    } catch (const std::out_of_range& error) {
        Log::Error("Could not find grapheme data for sound button {}: {}", EnumName(sound), error.what());
        return std::nullopt;
    }
}

// Each letter gets a copy of the layout's content element.
void PlacementAssessmentCarouselSlide::BuildSoundButtonContent(const std::vector<SoundFileType>& sounds) {
    const Ref<Element> content = TopElement->Q("Content"), row = content->Parent();
    for (auto sound : sounds) {
        const auto grapheme = FindGrapheme(sound);
        if (!grapheme) continue;
        auto copy = row->Add<Element>();
        for (auto& styleClass : content->Classes()) copy->AddClass(styleClass);

        const std::string bothCases = Language::Upper(grapheme->letter) + grapheme->letter; // such as "Aa"
        GraphemeView::AddTo(copy, {.letter = bothCases}, GraphemeTextSize::Medium);
        auto button = ButtonSound::Instantiate();
        button->SetButtonStyles(sound);
        copy->Add(button->Top());
        views.push_back(button);
    }
    content->RemoveFromParent();
}

void PlacementAssessmentCarouselSlide::BuildTextboxContent(const std::string& text,
                                                           PlacementAssessmentTextType type) {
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
