// Everything that lessons show and play, in various states. The `play` step 'media' opens this page.

#include "app/base/ChildDataHelpers.h"
#include "app/films/VideoPlayerManager.h"
#include "app/media/DragAndDropItem.h"
#include "app/media/FakeVideoPlayerLetterSegment.h"
#include "app/media/FakeVideoPlayerManager.h"
#include "app/media/FakeVideoPlayerSlide.h"
#include "app/media/FakeVideoPlayerSoundSliderSegment.h"
#include "app/media/GrownupInstructionsData.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/media/LessonUserData.h"
#include "app/media/MatchWordItem.h"
#include "app/media/MatchWordSlot.h"
#include "app/media/SoundButtonData.h"
#include "app/media/SoundSliderView.h"
#include "app/media/SpellingItem.h"
#include "app/media/Textbox.h"
#include "app/media/VideoPlayerView.h"
#include "app/qvui/PageView.h"
#include "app/qvui/UIController.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/qvui/events/VideoPlayerEvents.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "tests/gallery/Exhibit.h"

namespace {

class MediaGallery : public UIController {
public:
    using UIController::UIController;

private:
    void InstantiateViews() override;
    void ShowLetters();
    void ShowSliders();
    void ShowTexts();
    void ShowInstructions();
    void ShowPicturesToOrder();
    void ShowWordsToMatch();
    void ShowWordToSpell();
    void ShowFilms();
    void PrepareSlides();
    void PlaySlides();
    void AddGraphemes(const char* row, const std::string& markup, GraphemeTextSize size);
    void AddSlider(const char* row, const SoundSliderData& data);

    std::vector<Held<PageView>> pages;
    std::vector<Held<UIView>> views;
    Held<FakeVideoPlayerSlide> letterSlide, wordSlide;
    Held<FakeVideoPlayerLetterSegment> letterSegment;
    Held<FakeVideoPlayerSoundSliderSegment> wordSegment;
};

void MediaGallery::InstantiateViews() {
    for (const std::string name : {"Letters", "Words", "Texts", "Instructions", "Slider", "Sliders", "Order",
                                   "Match", "Spelling", "Films", "Slides"}) {
        PageView* page = pages.emplace_back(Make<PageView>(RootElement->Q(name + "Page"), true)).Get();
        RootElement->Q<Button>(name)->Clicked.Add(*page, [page] { page->Show(); });
        RootElement->Q<Button>(name + "Back")->Clicked.Add(*page, [page] { page->HideAsync().Forget(); });
    }
    RootElement->Q("OneSlider")->Style().justifyContent = FlexAlign::Center;
    LessonEvents::PlayOneShot.Add(*this,
                                  [](SoundFileType sound) { Log::Info("Sounds {}", EnumName(sound)); });
    for (auto& row : RootElement->QAll({}, "gallery__row")) {
        row->Style().flexWrap = FlexWrap::Wrap;
        row->Style().alignItems = FlexAlign::Center;
    }
    ShowLetters();
    ShowTexts();
    ShowInstructions();
    ShowSliders();
    ShowPicturesToOrder();
    ShowWordsToMatch();
    ShowWordToSpell();
    ShowFilms();
    PrepareSlides();
}

void MediaGallery::AddGraphemes(const char* row, const std::string& markup, GraphemeTextSize size) {
    auto word = RootElement->Q(row)->Add<Element>();
    word->AddClass("row");
    word->Style().marginRight = 24;
    word->Style().marginTop = 16;
    for (auto& grapheme : SoundButtonData::ParseWithMarkers(markup))
        views.push_back(GraphemeView::AddTo(word, grapheme, size));
}

void MediaGallery::ShowLetters() {
    for (const char* markup : {"a", "a*", "b", "i*", "t", "(sh)", "(th)", "(igh)", "c*", "e^"})
        AddGraphemes("Graphemes", markup, GraphemeTextSize::Large);
    for (const char* markup : {"ca*ke^", "be{ll}", "[the]", "don't", "\"Stop!\"", "Yes, Mom."})
        AddGraphemes("WordGraphemes", markup, GraphemeTextSize::Medium);
}

void MediaGallery::ShowTexts() {
    auto add = [this](const std::string& markup) {
        auto box = Textbox::Instantiate();
        box->BuildTextbox(markup);
        box->Top()->Style().marginBottom = 12;
        RootElement->Q<ScrollView>("Textboxes")->Content()->Add(box->Top());
        views.push_back(box);
        return box;
    };
    add("Say [mmm] together with Mia, slowly. [[Mia: \"mmm\"]]");
    add("This letter says [a], not [a_long].\nAsk: \"What do you hear in [sh]?\"");
    add("What did Sam do with the ham?")->SetLargeText(true);
    auto plain = add("Where does Zez live?");
    plain->SetIconHidden(true);
    plain->SetHideBackground(true);
    plain->SetHugeText(true);
}

void MediaGallery::ShowInstructions() {
    auto corner = RootElement->Q({}, "gallery__corner")->Style();
    corner.position = PositionStyle::Absolute;
    corner.left = 0, corner.bottom = 0;
    AddSlider("GrownupInstructionsContent", {.graphemeData = SoundButtonData::ParseWithMarkers("ham")});
    auto view = Make<GrownupInstructionsView>(RootElement->Q("Shell"));
    auto userData = Make<LessonUserData>("Mia", "female");
    GrownupInstructionsData data;
    data.grownupPrompt = "Ask {child}: \"Which word is this?\"";
    data.hintPrompt = "This letter says [mmm].";
    data.instructionsPrompt = "{childname} slides, you listen";
    view->SetData(data, *userData);
    views.push_back(view);
}

void MediaGallery::AddSlider(const char* row, const SoundSliderData& data) {
    auto slider = SoundSliderView::Instantiate();
    slider->SetSoundSliderStyles(data);
    RootElement->Q(row)->Add(slider->Top());
    slider->Top()->Style().marginRight = 8;
    views.push_back(slider);
}

void MediaGallery::ShowSliders() {
    AddSlider("OneSlider", {.graphemeData = SoundButtonData::ParseWithMarkers("(sh)ip")});
    using enum SoundSliderType;
    AddSlider("ManySliders", {.graphemeData = SoundButtonData::ParseWithMarkers("the"), .type = SightWord});
    AddSlider("ManySliders",
              {.graphemeData = SoundButtonData::ParseWithMarkers("cat"), .type = NoBottomMarkers});
    AddSlider("ManySliders", {.graphemeData = SoundButtonData::ParseWithMarkers("sand"),
                              .HasTutorialHand = true,
                              .GraphemeDataAppend = SoundButtonData::ParseWithMarkers("y")});
}

// Each slot checks what's dropped on it immediately.
void MediaGallery::ShowPicturesToOrder() {
    std::vector<Held<DragAndDropSlot>> slots;
    for (int i = 0; i < 3; ++i) {
        auto& slot = slots.emplace_back(DragAndDropSlot::Instantiate(i));
        slot->Filled.Add(*this, [slot = slot.Get()] { slot->MarkItemCorrectness(false); });
        slot->Top()->Style().marginRight = 16;
        RootElement->Q("OrderSlots")->Add(slot->Top());
        views.push_back(slot);
    }
    for (int i = 0; i < 3; ++i) {
        auto item = DragAndDropItem::Instantiate(slots, 2 - i);
        item->SetImage(ChildDataHelpers::GetAvatar(i));
        RootElement->Q("OrderItems")->Add(item->Top());
        item->SetStartPosition({106.f * float(i), 140});
        views.push_back(item);
    }
}

void MediaGallery::ShowWordsToMatch() {
    auto slot = MatchWordSlot::Instantiate();
    slot->SetImage(ChildDataHelpers::GetAvatar(0));
    slot->Filled.Add(*this, [slot = slot.Get()] { slot->MarkItemCorrectness(false); });
    slot->Emptied.Add(*this, [slot = slot.Get()] { slot->SetSlotVisible(true); });
    RootElement->Q("MatchSlots")->Add(slot->Top());
    views.push_back(slot);
    for (int i = 0; i < 2; ++i) {
        auto item = MatchWordItem::Instantiate(slot);
        item->SetData(i ? "fox" : "lion", i, i);
        RootElement->Q("MatchItems")->Add(item->Top());
        item->SetStartPosition({220, 10 + 80 * float(i)});
        views.push_back(item);
    }
}

void MediaGallery::ShowWordToSpell() {
    std::vector<Held<SpellingSlot>> slots;
    for (int i = 0; i < 3; ++i) {
        auto& slot = slots.emplace_back(SpellingSlot::Instantiate(i));
        slot->Filled.Add(*this, [slot = slot.Get()] { slot->MarkItemCorrectness(false); });
        slot->SetEnabled(i < 2);
        slot->Top()->Style().marginRight = 16;
        RootElement->Q("SpellingSlots")->Add(slot->Top());
        views.push_back(slot);
    }
    const std::pair<const char*, int> tiles[] = {{"t", 2}, {"c", 0}, {"sh", -1}, {"a", 1}};
    float x = 0;
    for (auto [letters, correctSlot] : tiles) {
        const GraphemeData grapheme{.letter = letters};
        auto item = SpellingItem::Instantiate(slots, correctSlot, grapheme);
        auto letter = GraphemeView::AddTo(item->Top(), grapheme, GraphemeTextSize::Small);
        RootElement->Q("SpellingItems")->Add(item->Top());
        item->SetStartPosition({std::exchange(x, x + 80), 134});
        views.push_back(item);
        views.push_back(letter);
    }
}

// The first film expands to fill the page, and the second plays in place.
void MediaGallery::ShowFilms() {
    int managerId = 100;
    for (auto name : {VideoNameKey::AbcSong, VideoNameKey::SliderTutorialOne}) {
        auto player = Resources::Load<ObjectTemplate>("Lessons/VideoPlayer")->Instantiate();
        player->Get<VideoPlayerManager>()->Setup(++managerId, VideoLocation::Library);
        auto film = VideoPlayerView::Instantiate(managerId);
        film->SetThumbnail(Resources::Load<Picture>("Videos/Thumbnails/" + EnumName(name)));
        film->SetHasSkipButton(true);
        if (name != VideoNameKey::AbcSong) film->SkipFullscreen();
        film->Top()->Style().width = 300;
        film->Top()->Style().aspectRatio = 1.6f;
        film->Top()->Style().marginRight = 24;
        RootElement->Q("Cards")->Add(film->Top());
        VideoPlayerEvents::VideoNameKeySet(managerId, name);
        views.push_back(film);
    }
}

void MediaGallery::PrepareSlides() {
    letterSlide = FakeVideoPlayerSlide::Instantiate(true);
    wordSlide = FakeVideoPlayerSlide::Instantiate(true);
    letterSegment = FakeVideoPlayerLetterSegment::Instantiate(true);
    letterSegment->SetData({{.letter = "m"}}, {.duration = 1.5f, .delay = 0.5f});
    letterSlide->Add(letterSegment->Top());
    wordSegment = FakeVideoPlayerSoundSliderSegment::Instantiate();
    wordSegment->SetData(SoundButtonData::ParseWithMarkers("am"), {.duration = 2, .delay = 0.5f});
    wordSlide->AddContainsSoundSlidersClass();
    wordSlide->Add(wordSegment->Top());
    for (auto& slide : {letterSlide, wordSlide}) RootElement->Q("Show")->Add(slide->Top());

    Resources::Load<ObjectTemplate>("Lessons/FakeVideoPlayer")->Instantiate();
    VideoPlayerEvents::VideoDurationSet(0, 4.5f);
    VideoPlayerEvents::VideoProgress.Add(
        *this, [this](int, float progress) { RootElement->Q<Slider>("ShowProgress")->SetValue(progress); });
    RootElement->Q<Button>("Slides")->Clicked.Add(*this, [this] { PlaySlides(); });
    RootElement->Q<Button>("SlidesBack")->Clicked.Add(*this, [] {
        Tweens::Stop(TweenId(FakeVideoPlayerSegmentView::FakeVideoTweenId));
        VideoPlayerEvents::ClosingVideoPlayer(0);
    });
}

void MediaGallery::PlaySlides() {
    auto say = [](SoundFileType sound) {
        VideoPlayerEvents::FakeVideoAudioClipSet(0,
                                                 Resources::Load<SoundClip>(SoundButtonData::GetPath(sound)));
    };
    VideoPlayerEvents::OpeningVideoPlayer(0);
    VideoPlayerEvents::PlayVideo(0);
    letterSlide->Show();
    wordSlide->Hide();
    auto showWord = [this, say] {
        letterSlide->Hide();
        wordSlide->Show();
        wordSegment->Animate({.onTimerComplete = [this] { wordSegment->ShowFeedback(true, 0); },
                              .onStart = [say] { say(SoundFileType::Word_am_1); }});
    };
    letterSegment->Animate({.onAnimationComplete = [this] { letterSegment->Reset(); },
                            .onTimerComplete = showWord,
                            .onStart = [say] { say(SoundFileType::Mmm); }});
}

} // namespace

static std::string OpenMedia(App&, PlayWords&) {
    Exhibit::ShowPage<MediaGallery>("tests/gallery/Media.xml");
    return "";
}

static const PlaySteps steps{
    {"media", "- shows what a lesson shows and plays, in place of the scene", &OpenMedia}};
