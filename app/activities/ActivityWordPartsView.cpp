#include "app/activities/ActivityWordPartsView.h"

#include "app/lessons/ActivityViews.h"
#include "app/media/GrownupInstructionsView.h"
#include "app/qvui/ElementExtensions.h"
#include "app/qvui/events/LessonEvents.h"
#include "engine/ui/InlineStyle.h"

ACTIVITY_VIEW(ActivityWordPartsView, WordParts)

using Motion = UIElementTweenExtensions;

// In page points.
static constexpr float GraphemeWidth = 53, SideMargins = 190, Height = 170;
static constexpr float ShakeDistance = 11.5f, LinesDistance = 24;

static constexpr double TransitionSeconds = 0.5, SecondaryTransitionSeconds = 0.2, ProgressSeconds = 0.1;
static constexpr double BeforeEmptyingMs = 250;

static constexpr const char* FullWordGrownupPrompt = "Now, sound out this new word.";

static void SetX(const SoundSliderView& slider, float x) { slider.Top()->Style().translate = Vector2(x, 0); }

void ActivityWordPartsView::SetVisualElements() {
    rootWordContainer = TopElement->Q("StaticContainer");
    movingContainer = TopElement->Q("MovingContainer");
    enterContainer = TopElement->Q("EnterContainer");
    exitContainer = TopElement->Q("ExitContainer");
    fullWordSliderContainer = TopElement->Q("FullWordSliderContainer");
    fakeHandle = TopElement->Q("FakeHandle");
    linesLeft = TopElement->Q("LinesLeft");
    linesRight = TopElement->Q("LinesRight");
}

void ActivityWordPartsView::OnDataUpdated() {
    Data().currentIndex = 0;
    const std::vector<GraphemeData>& root = Data().rootSoundSlider.graphemeData;
    const size_t letterCount = root.size() + 1; // with a prefix
    ScaleToFit(GraphemeWidth * float(letterCount) + SideMargins, Height);

    rootWordSlider = SoundSliderView::Instantiate();
    rootWordSlider->SetSoundSliderStyles(Data().rootSoundSlider);
    rootWordContainer->Add(rootWordSlider->Top());
    for (const GraphemeData& prefix : Data().prefixes) {
        auto& prefixSlider = prefixSliders.emplace_back(SoundSliderView::Instantiate(/*hideOnAwake*/ true));
        prefixSlider->SetSoundSliderStyles({.graphemeData = {prefix}});
        prefixSlider->SetHandleVisible(false);
        enterContainer->Add(prefixSlider->Top());

        std::vector<GraphemeData> fullWord{prefix};
        fullWord.insert(fullWord.end(), root.begin(), root.end());
        auto& fullWordSlider =
            fullWordSliders.emplace_back(SoundSliderView::Instantiate(/*hideOnAwake*/ true));
        fullWordSlider->SetSoundSliderStyles({.graphemeData = fullWord});
        fullWordSliderContainer->Insert(1, fullWordSlider->Top()); // between the lines on either side
    }
}

// --- Changing pages ---

void ActivityWordPartsView::HandleNextButtonPressed() {
    if (!pageChange.IsOver()) return;
    if (Data().currentIndex + 1 >= Data().PageCount())
        return LessonEvents::MultiPageActivityReachedLastPage();
    StartChange(Data().currentIndex + 1);
}

// On the first page, the lesson itself handles going back.
void ActivityWordPartsView::HandlePreviousButtonPressed() {
    if (pageChange.IsOver() && Data().currentIndex > 0) StartChange(Data().currentIndex - 1);
}

void ActivityWordPartsView::StartChange(int page) { pageChange = ChangePage(page).BindTo(*this); }

Task<> ActivityWordPartsView::ChangePage(int page) {
    SetNavigationBlocked(true);
    try {
        if (Data().currentIndex == 0)
            co_await PrepareForFirstTransition();
        else
            co_await PrepareForTransition();
        if (page == 0)
            co_await ExecuteReturnToFirstStepTransition();
        else
            co_await ExecuteTransition(page);
    } catch (const Cancelled&) {
        throw; // the lesson has closed this page, and unblocks Next and Previous itself
    } catch (...) { ReportCaughtError(); }
    SetNavigationBlocked(false);
}

Task<> ActivityWordPartsView::PrepareForFirstTransition() {
    rootWordContainer->SetTakesHitsInTree(false); // only the first page lets the child slide through the root
    co_await TweenSliderProgressAsync(rootWordSlider, 1, ProgressSeconds);
    MoveFakeHandleToSoundSliderHandle(*rootWordSlider);
    rootWordSlider->SetHandleVisible(false);
}

// Replaces the full word with its prefix and its root, which look the same but can move separately.
Task<> ActivityWordPartsView::PrepareForTransition() {
    const size_t index = size_t(Data().currentIndex - 1); // the first page has no prefix
    auto fullWord = fullWordSliders[index], prefix = prefixSliders[index];
    // movingContainer contains exitContainer, so the prefix moves with it: now from the middle to its place
    // in the word, and later off the screen.
    exitContainer->Add(prefix->Top());
    movingContainer->Style().translate = Vector2(-WidthOfLetters(*rootWordSlider) / 2, 0);
    // The parts are laid out invisibly, behind the full word, before they replace it.
    for (auto& part : {prefix, rootWordSlider}) {
        part->Top()->Style().opacity = 0;
        part->Show();
    }
    co_await TweenSliderProgressAsync(fullWord, 1, ProgressSeconds);
    MoveFakeHandleToSoundSliderHandle(*fullWord); // keeps a handle in view while the sliders are swapped
    fullWord->Hide();
    for (auto& part : {prefix, rootWordSlider}) {
        part->SetProgress(1);
        part->Top()->Style().opacity = 1;
    }
}

// Opens a page with a prefix: any page except the first one.
Task<> ActivityWordPartsView::ExecuteTransition(int page) {
    const int previousPage = Data().currentIndex;
    const bool startsFromRoot = previousPage == 0;
    const float distance = page < previousPage ? -ScreenHeight() : ScreenHeight();
    auto prefix = prefixSliders[size_t(page - 1)], fullWord = fullWordSliders[size_t(page - 1)];
    PlacePrefixOffScreen(*prefix, distance);
    fullWord->Top()->Style().opacity = 0; // until its parts have joined
    fullWord->Show();
    co_await NextFrame(); // by then, the prefix and the full word have been laid out

    // On the first page, the root is in the middle. The prefix joins it there, and then the whole word moves
    // to the middle. On all other pages, the root is already in its place within a word.
    const float halfPrefix = WidthOfLetters(*prefix) / 2, halfRoot = WidthOfLetters(*rootWordSlider) / 2;
    fullWord->SetProgress(0, /*revealFirstWhenZero*/ false);
    SetX(*fullWord, startsFromRoot ? -halfPrefix : 0);
    if (startsFromRoot) movingContainer->Style().translate = Vector2(-halfRoot - halfPrefix, 0);
    co_await MoveContainerAsync(-distance);
    SetCurrentPage(page);
    co_await ReturnHandleToStart(fullWord);
    if (!startsFromRoot) co_await ShakeRootWordAsync(halfPrefix);

    PlayLinesAnimation();
    ReplacePartsByFullWord(*prefix, *fullWord);
    SetX(*rootWordSlider, halfPrefix); // the root's place in the word, for when it comes apart again
    if (startsFromRoot)
        co_await Motion::TweenTranslate(fullWord->Top(), {}, SecondaryTransitionSeconds)
            .SetEase(Ease::OutBack)
            .Ended();
}

void ActivityWordPartsView::PlacePrefixOffScreen(SoundSliderView& prefix, float y) {
    enterContainer->Add(prefix.Top());
    enterContainer->Style().translate = Vector2(0, y);
    prefix.SetProgress(0, /*revealFirstWhenZero*/ false);
    prefix.Show();
}

// The root's letters fade as the handle passes them. The full word has one more letter than the root, so the
// root's part of the movement is a little shorter.
Task<> ActivityWordPartsView::ReturnHandleToStart(Held<SoundSliderView> fullWord) {
    const double rootLetters = double(Data().rootSoundSlider.graphemeData.size());
    const double rootSeconds = rootLetters / (rootLetters + 1) * ProgressSeconds;
    return WhenAll(
        {TweenFakeHandleAsync(fullWord), TweenSliderProgressAsync(rootWordSlider, 0, rootSeconds)});
}

void ActivityWordPartsView::ReplacePartsByFullWord(SoundSliderView& prefix, SoundSliderView& fullWord) {
    prefix.Hide();
    rootWordSlider->Hide();
    ShowFakeHandle(false);
    fullWord.Top()->Style().opacity = 1;
}

Task<> ActivityWordPartsView::ExecuteReturnToFirstStepTransition() {
    ShowFakeHandle(false);
    rootWordSlider->SetHandleVisible(true);      // has been hidden since the first page closed
    co_await MoveContainerAsync(ScreenHeight()); // takes the prefix away
    SetCurrentPage(0);
    co_await Motion::TweenTranslate(rootWordSlider->Top(), {}, SecondaryTransitionSeconds)
        .SetEase(Ease::OutBack)
        .Ended();
    co_await Delay(BeforeEmptyingMs);
    co_await TweenSliderProgressAsync(rootWordSlider, 0, ProgressSeconds);
    rootWordContainer->SetTakesHitsInTree(true); // the child can slide through the root again
}

void ActivityWordPartsView::SetCurrentPage(int page) {
    if (Data().currentIndex > 0) prefixSliders[size_t(Data().currentIndex - 1)]->Hide();
    Data().currentIndex = page;
    ShowPrompt(page);
    LessonEvents::MultiPageActivityChangedPage(page);
}

// The bar keeps its height so that the page below it doesn't move.
void ActivityWordPartsView::ShowPrompt(int page) {
    const Ref<Element> bar = GrownupInstructions->TopBarContainer();
    bar->Style().minHeight = bar->Box().height;
    if (page == 0)
        GrownupInstructions->SetData(Data().grownupInstructionsData, *Data().UserData);
    else
        GrownupInstructions->SetGrownupPromptData(FullWordGrownupPrompt);
    PlayInstructionsPulseAnimation();
}

// --- Movements ---

Task<> ActivityWordPartsView::MoveContainerAsync(float toY) {
    const float x = movingContainer->Style().translate.Get().x.value;
    return Motion::TweenTranslate(movingContainer, {x, toY}, TransitionSeconds)
        .SetEase(Ease::OutQuad)
        .Ended();
}

Task<> ActivityWordPartsView::TweenSliderProgressAsync(Held<SoundSliderView> slider, float progress,
                                                       double seconds) {
    return Tweens::To([slider] { return slider->Progress(); },
                      [slider](float value) { slider->SetProgress(value); }, progress, seconds)
        .SetEase(Ease::OutQuad)
        .SetOwner(*this)
        .Ended();
}

Task<> ActivityWordPartsView::TweenFakeHandleAsync(Held<SoundSliderView> slider) {
    const float x = slider->GetHandlePositionInLocalSpace(fakeHandle->Parent()).x;
    const float y = fakeHandle->Style().translate.Get().y.value;
    return Motion::TweenTranslate(fakeHandle, {x, y}, ProgressSeconds).SetEase(Ease::OutBack).Ended();
}

Task<> ActivityWordPartsView::ShakeRootWordAsync(float restX) {
    const Ref<Element> root = rootWordSlider->Top();
    return Sequence()
        .Then(Motion::TweenTranslate(root, {restX + ShakeDistance, 0}, 0.09).SetEase(Ease::OutElastic))
        .Then(Motion::TweenTranslate(root, {restX, 0}, 0.03).SetEase(Ease::OutSine))
        .SetOwner(*this)
        .Ended();
}

void ActivityWordPartsView::PlayLinesAnimation() {
    Tweens::Between(
        0.f, 1.f,
        [this](float progress) {
            linesLeft->Style().translate = Vector2(-LinesDistance * progress, 0);
            linesRight->Style().translate = Vector2(LinesDistance * progress, 0);
            for (auto& lines : {linesLeft, linesRight}) lines->Style().opacity = 1 - progress;
        },
        2 * SecondaryTransitionSeconds)
        .SetOwner(*this);
}

void ActivityWordPartsView::PlayInstructionsPulseAnimation() {
    const Ref<Element> bar = GrownupInstructions->TopBarContainer();
    Sequence()
        .Then(Motion::TweenScale(bar, 1.1f, 0.1).SetEase(Ease::OutQuad))
        .Then(Motion::TweenScale(bar, 1, 0.4).SetEase(Ease::OutBack))
        .SetOwner(*this);
}

void ActivityWordPartsView::MoveFakeHandleToSoundSliderHandle(const SoundSliderView& slider) {
    fakeHandle->Style().translate = slider.GetHandlePositionInLocalSpace(fakeHandle->Parent());
    ShowFakeHandle(true);
}

float ActivityWordPartsView::WidthOfLetters(const SoundSliderView& slider) {
    return slider.Top()->Q("GraphemeContainer")->Box().width;
}

float ActivityWordPartsView::ScreenHeight() const {
    const float height = TopElement->PanelRoot()->Box().height;
    return height / TopElement->Style().scale.Get().y;
}
