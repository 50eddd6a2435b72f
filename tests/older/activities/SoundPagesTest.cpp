#include "app/base/PrefsUtil.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasLayout.h"
#include "engine/draw/Camera.h"
#include "engine/scene/ObjectTemplate.h"
#include "engine/sound/SoundClip.h"
#include "engine/store/Files.h"
#include "older/activities/UILessonActivityModeled.h"
#include "older/activities/UILessonActivityVideo.h"
#include "older/activities/UILessonPhonemeSlider.h"
#include "older/lessons/LessonActivities.h"
#include "older/lessons/TooltipsManager.h"
#include "older/lessons/UILessonTaskActivitySystemModeling.h"
#include "tests/engine/EngineTest.h"

#include <cstdlib>

namespace {

// Stands in for the task panel.
class Panel : public Script {
public:
    bool isLocked = false;
    const Messages& Handlers() const override {
        static const Messages all{{"DisableGotoNextActivityMsg", &Panel::Lock},
                                  {"EnableGotoNextActivityMsg", &Panel::Unlock}};
        return all;
    }

private:
    void Lock() { isLocked = true; }
    void Unlock() { isLocked = false; }
};

// Pages with the real templates.
class SoundPagesTest : public EngineTest {
protected:
    SoundPagesTest() {
        UseBuiltContent();
        Object::New("Camera")->Add<Camera>();
        canvas = Object::New("Canvas");
        canvas->Add<Canvas>()->referenceSize = {2731, 2048};
        panel = canvas->Add<Panel>();
        Make("UI/Lessons/Tooltips");
    }

    Ref<Object> Make(const std::string& path) {
        return Resources::Load<ObjectTemplate>(path)->Instantiate(canvas);
    }
    template <class View>
    Ref<View> Open(const Ref<LessonActivityInfo>& info, bool isAlreadyCompleted = false) {
        const auto view = Make("UI/LessonActivity_" + info->GetActivityName())->Get<View>();
        view->Setup(canvas, info);
        Frames(2);
        view->Activate(isAlreadyCompleted);
        return view;
    }
    static Ref<LessonActivitySoundsSlider> Sliders(const std::vector<std::string>& words) {
        const auto info = Object::New("Words")->Add<LessonActivitySoundsSlider>();
        for (auto& word : words) info->GraphemeSets.push_back(GraphemeSet::Of(word));
        return info;
    }
    static double LengthOf(const GraphemeSet& set) {
        return Resources::Load<SoundClip>(set.phonemeClip)->Length();
    }

    Ref<Object> canvas;
    Ref<Panel> panel;
};

TEST_F(SoundPagesTest, TilesAreAsWideAsTheirLettersNeed) {
    using enum GraphemeSetType;
    struct Case {
        const char* letters;
        GraphemeSetType set;
        float width;
        const char* text;
    };
    const Case cases[] = {{"m", ISOLATED, 680, "m"},
                          {"i", ISOLATED, 680, "i"},
                          {"i", COMBINED, 390, "i"},
                          {"ai", ISOLATED, 1070, "ai"},
                          {"tch", ISOLATED, 2040, "t<space=-30>ch"},
                          {"é", ISOLATED, 680, "é"}};
    for (const Case& each : cases) {
        const auto tile = Make("UI/Sound Slider/Grapheme");
        tile->Get<UIGrapheme>()->Setup({each.letters}, each.set);
        EXPECT_EQ(tile->Get<CanvasItem>()->preferredSize.x, each.width) << each.letters;
        EXPECT_EQ(tile->Find("Text")->Get<CanvasText>()->text, each.text);
    }
}

TEST_F(SoundPagesTest, LettersLightUpWhenTheFriendReachesThem) {
    const auto slider = Make("UI/Sound Slider/Slider")->Get<UILessonPhonemeSlider>();
    slider->Setup(GraphemeSet::Of("(sh)ine^"), true); // five letters, of which the last is silent
    const auto lit = [&] {
        std::string letters;
        for (auto& tile : slider->GetObject()->GetAllBelow<UIGrapheme>())
            if (const auto text = tile->GetObject()->Find("Text")->Get<CanvasText>();
                text->color == ParseColor("#221750"))
                letters += text->text;
        return letters;
    };
    const std::pair<float, const char*> places[] = {{0.f, "sh"},     {0.39f, "sh"}, {0.41f, "shi"},
                                                    {0.61f, "shin"}, {1.f, "shin"}, {0.2f, "sh"}};
    for (auto [place, letters] : places) {
        slider->Slider()->SetValue(place);
        EXPECT_EQ(lit(), letters) << place;
    }
}

TEST_F(SoundPagesTest, ABarJoinsOnlyLettersThatAreReadAsAWhole) {
    for (auto [word, share] : {std::pair("[once]", 1.f), {"[once]s", 0.8f}}) {
        const auto slider = Make("UI/Sound Slider/Slider");
        slider->Get<UILessonPhonemeSlider>()->Setup(GraphemeSet::Of(word), true);
        EXPECT_FLOAT_EQ(slider->Find("Word Bar")->Get<CanvasRect>()->GetAnchors().max.x, share) << word;
    }
}

TEST_F(SoundPagesTest, SlidersMoveOnTheirOwnInTimeWithAClip) {
    const auto slider = Make("UI/Sound Slider/Slider")->Get<UILessonPhonemeSlider>();
    slider->Setup(GraphemeSet::Of("mat"), false);
    const auto placesAfter = [&](float delay, float changeAt, std::vector<double> pauses) {
        slider->StartAutoSlide(2, delay, changeAt);
        std::vector<float> places;
        for (double pause : pauses) {
            Seconds(pause);
            places.push_back(slider->Slider()->Value());
        }
        return places;
    };
    using testing::ElementsAre, testing::FloatNear;
    EXPECT_THAT(placesAfter(0.5f, 0, {0.5, 1, 0.9, 0.2}),
                ElementsAre(FloatNear(0, 0.02f), FloatNear(0.5f, 0.02f), FloatNear(0.95f, 0.02f), 0));
    // After the change of speed, a full slide would take twice the remaining time.
    EXPECT_THAT(placesAfter(0, 1, {1, 1}), ElementsAre(FloatNear(0.333f, 0.02f), FloatNear(0.833f, 0.02f)));
    EXPECT_THAT(placesAfter(0, 2, {1}), ElementsAre(FloatNear(0.5f, 0.02f)))
        << "at the end, there's nothing left to speed up";
}

TEST_F(SoundPagesTest, ChildrenCanContinueAfterTheDemonstration) {
    const auto info = Sliders({"cat", "mat"});
    info->IsSystemModeled = true;
    const auto view = Open<UILessonActivityModeled>(info);
    const auto modeling = view->GetObject()->GetBelow<UILessonTaskActivitySystemModeling>();
    const double length = LengthOf(info->GraphemeSets[0]) + LengthOf(info->GraphemeSets[1]) + 0.5;
    EXPECT_TRUE(panel->isLocked);
    modeling->OnPlayButtonClicked();
    Seconds(length / 2);
    modeling->OnRedoButtonClicked();
    Seconds(length);
    EXPECT_TRUE(panel->isLocked) << "the demonstration was stopped";

    modeling->OnPlayButtonClicked();
    Seconds(length / 2);
    view->Pause();
    Seconds(length);
    EXPECT_TRUE(panel->isLocked) << "the demonstration is paused";
    view->Resume();
    Seconds(length / 2 + 0.2);
    EXPECT_FALSE(panel->isLocked);
    EXPECT_TRUE(view->DidFinish());
    view->Deactivate();
    view->Activate(false);
    EXPECT_FALSE(panel->isLocked);
}

// The button that closes a page's own tooltips only appears if there are any.
TEST_F(SoundPagesTest, SlidersAreExplainedAfterTheRestOfThePage) {
    const auto folder = std::filesystem::temp_directory_path() / ("sliders" + std::to_string(getpid()));
    Files::SetDataFolder(folder);
    const auto isExplained = [&](const std::string& slider, std::vector<TooltipInfo> ofPage) {
        const auto info = Sliders({"cat"});
        info->ShowTooltipsDismissPrompt = true;
        info->Tooltips = std::move(ofPage);
        info->SliderTooltips = {{.parentName = "Slider", .tooltipText = slider}};
        const auto view = Open<UILessonActivity>(info);
        Seconds(1);
        return bool(view->GetObject()->GetBelow<Tooltip>());
    };
    EXPECT_FALSE(isExplained("Push it.", {{.tooltipText = "Here are words."}}));
    TooltipsManager::I()->DismissButtonClickedEvent();
    EXPECT_TRUE(PrefsUtil::HasLessonTaskTooltipBeenSeen("Push it."));
    PrefsUtil::RecordLessonTaskTooltipSeen("Here are words.");
    EXPECT_TRUE(isExplained("Push it along.", {{.tooltipText = "Here are words."}}));
    std::filesystem::remove_all(folder);
}

TEST_F(SoundPagesTest, TheNextSliderIsExplainedUntilItMoves) {
    const auto folder = std::filesystem::temp_directory_path() / ("sliders" + std::to_string(getpid()));
    Files::SetDataFolder(folder);
    const auto info = Sliders({"cat", "mat"});
    info->SliderTooltips = {{.parentName = "Slider", .tooltipText = "Push it."},
                            {.parentName = "Slider", .tooltipText = "Now this one."}};
    const auto view = Open<UILessonActivity>(info);
    const auto sliders = view->GetObject()->GetAllBelow<UILessonPhonemeSlider>();
    const auto push = [&](size_t slider, float value) {
        sliders[slider]->Slider()->SetValue(value);
        Seconds(0.5);
        return bool(sliders[1]->GetObject()->GetBelow<Tooltip>());
    };
    EXPECT_FALSE(push(0, 0.5f));
    EXPECT_TRUE(push(0, 0.96f));
    EXPECT_TRUE(push(0, 1));
    EXPECT_FALSE(push(1, 0.1f));
    std::filesystem::remove_all(folder);
}

TEST_F(SoundPagesTest, PagesWithNothingToWaitForArentLocked) {
    Open<UILessonActivityModeled>(Sliders({"cat"}));
    EXPECT_FALSE(panel->isLocked) << "the page has no demonstration";
    const auto shown = Sliders({"cat"});
    shown->IsSystemModeled = true;
    Open<UILessonActivityModeled>(shown, true);
    EXPECT_FALSE(panel->isLocked) << "the task has been done before";
    Open<UILessonActivity>(Object::New("No gifts")->Add<LessonActivityReward>());
    EXPECT_FALSE(panel->isLocked);
}

TEST_F(SoundPagesTest, AllGiftsAreOpenedOnce) {
    const auto info = Object::New("Gifts")->Add<LessonActivityReward>();
    info->Rewards.resize(2);
    const auto view = Open<UILessonActivity>(info);
    view->Deactivate();
    view->Activate(false);
    std::vector<Ref<Object>> gifts = view->GetObject()->Find("Boxes")->Children();
    ASSERT_EQ(gifts.size(), 2u);
    for (int i : {0, 0, 1}) {
        EXPECT_TRUE(panel->isLocked);
        gifts[size_t(i)]->Send("OnClicked");
        Seconds(1);
    }
    EXPECT_FALSE(panel->isLocked);
}

TEST_F(SoundPagesTest, AFilmFromAPackageIsDeletedWhenItsPageCloses) {
    namespace fs = std::filesystem;
    const fs::path folder = fs::temp_directory_path() / ("film" + std::to_string(getpid()));
    fs::create_directories(folder);
    Files::SetDataFolder(folder);
    const auto page = Make("UI/LessonActivity_VIDEO")->Get<UILessonActivityVideo>();
    EXPECT_FALSE(page->LoadClip());

    fs::copy(Resources::Folder() / "Videos/IntroVideo.mp4", folder / "Film.mp4");
    ASSERT_EQ(std::system(("cd " + folder.string() + " && tar --format=ustar -cf Film.tar Film.mp4").c_str()),
              0);
    fs::remove(folder / "Film.mp4");
    EXPECT_TRUE(page->LoadClip());
    page->GetObject()->SetActive(false);
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 1) << "the unpacked film has been deleted";
    fs::remove_all(folder);
}

} // namespace
