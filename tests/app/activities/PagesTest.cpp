#include "app/curriculum/ActivityDataComprehensionDragAndDrop.h"
#include "app/curriculum/ActivityDataComprehensionMatchWord.h"
#include "app/curriculum/ActivityDataFakeVideo.h"
#include "app/curriculum/ActivityDataSlider.h"
#include "app/curriculum/ActivityDataSpelling.h"
#include "app/curriculum/ActivityDataTapSoundMultiple.h"
#include "app/curriculum/ActivityDataTracingAndWriting.h"
#include "app/curriculum/ActivityDataWordParts.h"
#include "app/lessons/ActivityScrollView.h"
#include "app/lessons/TooltipController.h"
#include "app/media/LessonUserData.h"
#include "app/media/SoundButtonData.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/input/Input.h"
#include "engine/ui/Slider.h"
#include "tests/engine/ui/PageTest.h"

#include <tuple>

namespace {

// Pages on a phone screen, and a finger that drags things.
class PagesTest : public PageTest {
protected:
    PagesTest() {
        UseBuiltContent();
        Display::Resize({736, 414});
        panel->SetSettings(Resources::Load<PanelSettings>("UI/PhoneLandscape"));
        pages = Make<ActivityScrollView>(Add("activities__content"));
        pages->SetData(userData, false);
        LessonEvents::PlayOneShot.Add(*page, [this](SoundFileType sound) { told += EnumName(sound) + " "; });
        LessonEvents::PlayOneShotClip.Add(*page, [this](Asset<SoundClip>) { told += "clip "; });
    }

    template <class Record> Ref<ActivityView> Open(Record record, TaskType task = TaskType::Spelling) {
        pages->AddActivity(std::make_shared<Record>(std::move(record)), task);
        pages->JumpTo(count);
        Frames(3);
        return pages->GetActivityViewAtIndex(count++);
    }
    void Finger(PointerPhase phase, Vector2 place, int finger = 0) {
        Pointers::Handle(finger, phase, {place.x, 414 - place.y});
        Frames(1);
    }
    void Drag(const Ref<Element>& thing, const Ref<Element>& to) {
        Finger(PointerPhase::Down, thing->PanelBox().Center());
        Finger(PointerPhase::Move, to->PanelBox().Center());
        Finger(PointerPhase::Up, to->PanelBox().Center());
    }
    static std::vector<Ref<Element>> Slots(const Ref<ActivityView>& view) {
        return view->Top()->QAll("Slot");
    }
    static Ref<Element> Word(const Ref<ActivityView>& view, std::string_view text, int which = 0) {
        for (auto& label : view->Top()->QAll<Label>())
            if (label->Text() == text && label->Name() != "LetterRoom" && !which--) return label;
        throw std::invalid_argument("nothing says " + std::string(text));
    }

    Held<LessonUserData> userData = Make<LessonUserData>("Mia", "female");
    Held<ActivityScrollView> pages;
    size_t count = 0;
    std::string told;
};

ActivityDataComprehensionDragAndDrop Story(int pictures) {
    ActivityDataComprehensionDragAndDrop story;
    for (int i = 1; i <= pictures; ++i)
        story.spritesInCorrectOrder.push_back("Books/Illustrations/Pop/" + std::to_string(i));
    return story;
}

ActivityDataComprehensionMatchWord Match(std::vector<std::string> words) {
    ActivityDataComprehensionMatchWord match;
    match.sprite = "Lessons/Pictures/cat";
    match.words = std::move(words);
    return match;
}

ActivityDataSpelling Spell(const char* word, const char* extra) {
    ActivityDataSpelling spelling;
    spelling.targetWordGraphemes = GraphemeData::ParseGraphemesFromString(word);
    spelling.distractorGraphemes = GraphemeData::ParseGraphemesFromString(extra);
    return spelling;
}

// A letter that says its own sound after the slide's voice, and a word on a slider, followed by cheers.
ActivityDataNewLetter Slides() {
    const std::string word = SoundButtonData::GetPath(SoundButtonData::SoundOfWord("cat"));
    const std::string sound = SoundButtonData::GetPath(SoundFileType::Mmm);
    ActivityDataNewLetter show;
    show.slides = {{.audioClip = word, .segments = {{.letters = "m", .independentAudioClip = sound}}},
                   {.audioClip = word,
                    .segments = {{.type = SegmentType::SoundSlider, .letters = "am"}},
                    .timedEvents = {{.timestamp = 0.1f,
                                     .eventType = SlideTimedEventType::ShowCorrectFeedback,
                                     .targetSegmentIndex = 9,
                                     .sfx = sound}}}};
    return show;
}

} // namespace

TEST_F(PagesTest, PicturesInWrongPlacesGoHomeAndMayBeTriedAgain) {
    auto another = Open(Story(3)), view = Open(Story(3));
    std::vector<Ref<Element>> pictures;
    for (auto& image : view->Top()->QAll("Image")) pictures.push_back(image->Parent());
    const auto slots = Slots(view);
    const Vector2 home = pictures[1]->PanelBox().Center();

    Drag(pictures[0], slots[0]);
    Drag(pictures[1], slots[2]);
    Drag(pictures[2], slots[1]);
    Seconds(2);
    EXPECT_EQ(told, "SfxIncorrect ");
    EXPECT_LT((pictures[1]->PanelBox().Center() - home).Length(), 1);
    EXPECT_LT((pictures[0]->PanelBox().Center() - slots[0]->PanelBox().Center()).Length(), 1);
    EXPECT_FALSE(view->IsComplete());

    Drag(pictures[1], slots[1]);
    Drag(pictures[2], slots[2]);
    EXPECT_TRUE(view->IsComplete());
    EXPECT_FALSE(another->IsComplete());
    EXPECT_EQ(told, "SfxIncorrect SfxCorrect ");
}

TEST_F(PagesTest, AWordIsJudgedAfterAMoment) {
    auto view = Open(Match({"cat", "hat", "rat"}));
    const auto slot = Slots(view).front(), cat = Word(view, "cat"), hat = Word(view, "hat");
    const Vector2 home = hat->PanelBox().Center();
    Drag(hat, slot);
    Drag(cat, slot); // has no effect, since the other word is still being checked
    Seconds(2.3);
    EXPECT_LT((hat->PanelBox().Center() - home).Length(), 1);
    EXPECT_EQ(told, "SfxIncorrect ");

    Drag(cat, slot);
    Display::Resize({1000, 414}); // resizing sends the word home without judging it
    Seconds(1);
    EXPECT_FALSE(view->IsComplete());
    Drag(cat, slot);
    Seconds(1);
    EXPECT_TRUE(view->IsComplete());
    EXPECT_EQ(told, "SfxIncorrect SfxCorrect ");
}

TEST_F(PagesTest, AWordIsSpelledFromLeftToRight) {
    for (int firstP : {0, 1}) { // either p can come first
        told.clear();
        auto view = Open(Spell("pop", "t"));
        const auto slots = Slots(view);
        Drag(Word(view, "o"), slots[1]); // this slot isn't open yet
        Drag(Word(view, "t"), slots[0]);
        Seconds(1.5);
        const auto p = Word(view, "p", firstP), otherP = Word(view, "p", 1 - firstP);
        Drag(p, slots[0]);
        Drag(Word(view, "o"), slots[1]);
        Drag(otherP, slots[2]);
        EXPECT_TRUE(view->IsComplete());
        EXPECT_EQ(told, "SfxIncorrect SfxDing SfxDing SfxCorrect ");
    }
}

TEST_F(PagesTest, TheTilesNeverSpellTheWordFromTheStart) {
    for (int i = 0; i < 30; ++i) {
        std::string letters;
        for (auto& letter : Open(Spell("cat", "s"))->Top()->QAll<Label>("LetterLabel"))
            letters += letter->Text();
        EXPECT_EQ(letters.size(), 4);
        EXPECT_EQ(letters.find("cat"), letters.npos);
    }
    Open(Spell("o", "s")); // shuffling can't hide a one-letter word
}

TEST_F(PagesTest, ASilentEIsInItsPlaceAndIsSkipped) {
    auto view = Open(Spell("ca*ke^s", "t"));
    const auto slots = Slots(view);
    EXPECT_NEAR(Word(view, "e")->PanelBox().Center().x, slots[3]->PanelBox().Center().x, 1);
    for (auto& [letter, slot] : {std::pair{"c", 0}, {"a", 1}, {"k", 2}, {"s", 4}})
        Drag(Word(view, letter), slots[size_t(slot)]);
    EXPECT_TRUE(view->IsComplete());
}

TEST_F(PagesTest, APictureSoundsWhenItIsTappedAndNeverStaysPressed) {
    ActivityDataTapSoundMultiple tap;
    tap.images = {{"Lessons/Pictures/cat", SoundButtonData::GetPath(SoundButtonData::SoundOfWord("cat"))}};
    auto view = Open(tap);
    const auto image = view->Top()->Q("Image1");
    const Vector2 on = image->PanelBox().Center(), off{5, 5};
    using enum PointerPhase;
    struct {
        std::vector<std::tuple<PointerPhase, Vector2, int>> fingers;
        const char* sound;
    } const cases[] = {
        {{{Down, on, 0}, {Move, on, 0}, {Move, on, 0}, {Up, on, 0}}, "clip "},
        {{{Down, on, 0}, {Up, on, 0}}, ""}, // too short a press
        {{{Down, on, 0}, {Move, on, 0}, {Move, off, 0}, {Up, off, 0}}, ""},
        {{{Down, on, 0}, {Move, on, 0}, {Cancel, on, 0}}, ""},
    };
    for (auto& each : cases) {
        told.clear();
        for (auto& [phase, place, finger] : each.fingers) Finger(phase, place, finger);
        EXPECT_EQ(told, each.sound) << &each - cases;
        EXPECT_FALSE(image->HasClass("tap-sound-multiple__image--active")) << &each - cases;
    }
}

TEST_F(PagesTest, EachTapOnAPictureSoundsHoweverManyFingersAreThere) {
    ActivityDataTapSoundMultiple tap;
    tap.images = {{"Lessons/Pictures/cat", SoundButtonData::GetPath(SoundButtonData::SoundOfWord("cat"))}};
    const Vector2 place = Open(tap)->Top()->Q("Image1")->PanelBox().Center();
    const auto touch = [&](PointerPhase phase, int finger) {
        Input::AddFingerEvent(finger, phase, {place.x, 414 - place.y});
        Seconds(0.07);
        return std::exchange(told, "");
    };
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        touch(PointerPhase::Down, 2); // a thumb holding the tablet
        Seconds(1);
        touch(PointerPhase::Down, 0);
        for (int taps = 0; taps < 6; ++taps) { // two fingers drumming
            touch(PointerPhase::Down, 1 - taps % 2);
            EXPECT_EQ(touch(PointerPhase::Up, taps % 2), "clip ") << taps;
        }
        EXPECT_EQ(touch(PointerPhase::Up, 0), "clip ");
        EXPECT_EQ(touch(PointerPhase::Up, 2), "clip ");
    }
}

TEST_F(PagesTest, APageOnItsWayOutAnswersNobody) {
    ActivityDataTracingAndWriting record;
    record.letters = "m";
    const auto leaving = Open(record), arriving = Open(record);
    int timesOpened = 0;
    LessonEvents::RequestInstantiateTracingAndWritingManager.Add(*page, [&] { ++timesOpened; });
    pages->JumpTo(0);
    Frames(3);
    const Vector2 start = leaving->Top()->Q("StartButton")->PanelBox().Center();
    Finger(PointerPhase::Down, start);
    pages->GoTo(1);
    for (auto phase : {PointerPhase::Up, PointerPhase::Down, PointerPhase::Up}) Finger(phase, start);
    EXPECT_EQ(timesOpened, 0);
    pages->JumpTo(0);
    Frames(3);
    for (auto phase : {PointerPhase::Down, PointerPhase::Up}) Finger(phase, start);
    EXPECT_EQ(timesOpened, 1);
}

TEST_F(PagesTest, WhatCannotBeShownLetsTheChildGoOn) {
    auto noPicture = Match({"cat", "hat"});
    noPicture.sprite = "Lessons/Pictures/nobody";
    for (auto& view :
         {Open(Story(0)), Open(Match({"cat"})), Open(Match({"a", "b", "c", "d", "e"})), Open(noPicture),
          Open(Spell("cat", "")), Open(ActivityDataTapSoundMultiple()), Open(ActivityDataNewLetter())}) {
        view->TriggerEvents(0);
        EXPECT_TRUE(view->IsComplete());
    }
}

TEST_F(PagesTest, ASlideShowLastsAsLongAsItSays) {
    using Events = VideoPlayerEvents;
    int player = 0;
    double length = 0, begun = 0, ended = 0;
    LessonEvents::RequestInstantiateFakeVideoPlayer.Add(*page, [&](int id) { player = id; });
    Events::VideoDurationSet.Add(*page, [&](int, float seconds) { length = seconds; });
    Events::VideoFinished.Add(*page, [&](int) { ended = Clock::Time(); });
    Events::FakeVideoAudioClipSet.Add(*page, [&](int, auto) { told += "voice "; });
    Events::FakeVideoSfxPlay.Add(*page, [&](int, auto) { told += "effect "; });
    auto view = Open(Slides());
    view->TriggerEvents(0);
    EXPECT_FALSE(view->IsComplete());

    Events::OpeningVideoPlayer(player);
    Events::PlayVideo(player);
    begun = Clock::Time();
    Seconds(1);
    Events::PauseVideo(player);
    Seconds(5);
    EXPECT_EQ(told, "voice ");
    Events::PlayVideo(player);
    Seconds(length);
    EXPECT_NEAR(ended - begun, length + 5, 0.3);
    EXPECT_EQ(told, "voice voice voice effect ");
    EXPECT_TRUE(view->IsComplete());
}

TEST_F(PagesTest, SkippingASlideShowAsksOnce) {
    int player = 0;
    LessonEvents::RequestInstantiateFakeVideoPlayer.Add(*page, [&](int id) { player = id; });
    LessonEvents::ActivityNextButtonPressed.Add(*page, [this] { told += "next "; });
    LessonEvents::OpenDialog.Add(*page, [this](const DialogDataModel& dialog) {
        told += "asked ";
        dialog.SecondButtonPressedHandler();
    });
    for (const char* course : {"asked next ", "next "}) {
        told.clear();
        auto view = Open(Slides());
        VideoPlayerEvents::SkipVideo(player);
        EXPECT_TRUE(view->IsComplete());
        Seconds(1);
        EXPECT_EQ(told, course);
    }
}

TEST_F(PagesTest, ASkippedSlideShowOpensTheWayPastItsOwnKindAlone) {
    int player = 0;
    LessonEvents::RequestInstantiateFakeVideoPlayer.Add(*page, [&](int id) { player = id; });
    LessonEvents::OpenDialog.Add(*page, [](const DialogDataModel& it) { it.SecondButtonPressedHandler(); });
    LessonEvents::SkippedNewLetter.Add(*page, [this] { told += "letter "; });
    LessonEvents::SkippedSoundSlider.Add(*page, [this] { told += "slider "; });
    for (auto task :
         {TaskType::NewLetter, TaskType::GrownupSoundSliders, TaskType::GrownupSoundingOutWords}) {
        auto view = Open(Slides(), task);
        VideoPlayerEvents::SkipVideo(player);
    }
    EXPECT_EQ(told, "letter slider slider ");
}

TEST_F(PagesTest, AWordTakesOnePrefixAfterAnother) {
    ActivityDataWordParts parts;
    parts.rootSoundSlider.graphemeData = SoundButtonData::ParseWithMarkers("at");
    parts.prefixes = SoundButtonData::ParseWithMarkers("sm");
    auto view = Open(parts);
    LessonEvents::MultiPageActivityChangedPage.Add(*page, [this](int at) { told += std::to_string(at); });
    LessonEvents::MultiPageActivityReachedLastPage.Add(*page, [this] { told += "end"; });
    const auto word = [&] {
        std::string letters;
        for (auto& label : view->Top()->QAll<Label>("LetterLabel"))
            if (label->IsDisplayed()) letters += label->Text();
        return letters;
    };
    const std::pair<bool, const char*> steps[] = {{true, "sat"},  {true, "mat"}, {true, "mat"},
                                                  {false, "sat"}, {false, "at"}, {false, "at"}};
    for (auto& [isNext, shown] : steps) {
        for (int i = 0; i < 2; ++i) // the second press is too early and has no effect
            isNext ? view->HandleNextButtonPressed() : view->HandlePreviousButtonPressed();
        Seconds(2);
        EXPECT_EQ(word(), shown);
    }
    EXPECT_EQ(told, "12endend10");
}

TEST_F(PagesTest, ASliderClosesTheTooltipThatExplainsItAndReadOnesAreRemembered) {
    ActivityDataSoundSlider record;
    record.soundSliders = {{.graphemeData = SoundButtonData::ParseWithMarkers("am")},
                           {.graphemeData = SoundButtonData::ParseWithMarkers("at")}};
    record.tooltipType = TooltipType::SayTheSoundSlowly;
    LessonEvents::RecordTooltipSeen.Add(*page, [this](TooltipType) { told += "read "; });
    const auto tooltips = Make<TooltipController>(Add("fullscreen"));
    LessonEvents::RequestTooltipForActivityView.Add(*page, [](TooltipType type, Ref<ActivityView> view) {
        view->AddTooltips(type, {"Say it!", "Now this one."});
    });
    for (double rate : {30, 60, 144}) {
        SCOPED_TRACE(rate);
        Clock::SetSteppedRate(rate);
        told.clear();
        const auto view = Open(record);
        view->TriggerEvents(0);
        Seconds(1);
        const auto bubble = [&] { return page->Q<Label>("TooltipLabel"); };
        const auto slide = [&](size_t slider) {
            view->Top()->QAll<Slider>()[slider]->SetValue(0.5f);
            view->Top()->QAll<Slider>()[slider]->SetValue(0);
            Seconds(1);
        };
        slide(0);
        EXPECT_TRUE(bubble()->IsDisplayed());
        EXPECT_EQ(bubble()->Text(), "Now this one.");
        EXPECT_EQ(told, "");
        slide(1);
        EXPECT_FALSE(bubble()->IsDisplayed());
        EXPECT_EQ(told, "read ");
        LessonEvents::PageNavigated();
    }
}
