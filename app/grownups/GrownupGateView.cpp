#include "app/grownups/GrownupGateView.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/HelpersAndExtensions.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/grownups/GrownupGateUtil.h"
#include "app/qvui/events/GrownupGateEvents.h"
#include "app/user/UserManager.h"
#include "engine/device/Language.h"
#include "engine/draw/Picture.h"
#include "engine/ui/Button.h"
#include "engine/ui/InlineStyle.h"
#include "engine/ui/Label.h"

#include <fmt/core.h>

#include <numeric>

using Classes = StyleClassConsts;
using Settings = QvuiGlobalSettings;

static std::vector<int> Numbers(int from, int to) {
    std::vector<int> numbers(size_t(to - from + 1));
    std::iota(numbers.begin(), numbers.end(), from);
    return numbers;
}

static std::vector<int> Pick(std::vector<int> pool, size_t count) {
    std::vector<int> picked;
    while (picked.size() < count) picked.push_back(CollectionExtensions::PopRandomListEntry(pool));
    return picked;
}

static std::string InsertChild(const std::string& text) {
    auto child = Child();
    return ChildDataHelpers::InsertChildData(text, child ? child->childsName : "",
                                             child ? child->childsGender : "");
}

void GrownupGateView::SetVisualElements() {
    keypadContainer = TopElement->Q("KeypadContainer");
    for (int i = 0; i < GrownupGateInputSequenceLength; ++i) {
        words.push_back(TopElement->Q<Label>(fmt::format("WordNumberLabel{}", i)));
        progressDots.push_back(TopElement->Q(fmt::format("ProgressDot{}", i)));
    }
    for (int i = 0; i < GrownupGateKeypadButtonCount; ++i)
        keypadButtons.push_back(TopElement->Q<Button>(fmt::format("KeypadButton{}", i)));
}

void GrownupGateView::RegisterButtonCallbacks() {
    TopElement->Q("Ground")->On<Click>(*this, [this](Click& event) {
        if (isGrownupGateOpened && event.IsBrief()) Hide();
    });
    TopElement->Q<Button>("CloseButton")->Clicked.Add(*this, [this] {
        if (isClosing) return;
        GrownupGateEvents::TappedCloseButton();
        Hide();
    });
    for (int i = 0; i < GrownupGateKeypadButtonCount; ++i)
        keypadButtons[size_t(i)]->Clicked.Add(*this, [this, i] { HandleKeypadButtonClicked(i); });
}

// --- Opening and closing ---

void GrownupGateView::Show() { Open().Forget(); }
void GrownupGateView::Hide() { Close().Forget(); }

Task<bool> GrownupGateView::StaysOpenFor(int milliseconds) {
    co_await Delay(milliseconds);
    co_return IsAlive() && !isClosing;
}

Task<> GrownupGateView::Open() {
    UIView::Show();
    GrownupGateEvents::OpeningGrownupGate();
    if (!co_await StaysOpenFor(Settings::ClassUpdatePreDelayDurationInMilliseconds)) co_return;
    TopElement->AddClass(Classes::SheetActive);
    ResetGrownupGate();
    if (!co_await StaysOpenFor(Settings::TransitionDurationInMilliseconds)) co_return;
    GrownupGateEvents::OpenedGrownupGate();
    GrownupGateEvents::RecordingGrownupGateShown();
    isGrownupGateOpened = true;
}

Task<> GrownupGateView::Close() {
    if (isClosing) co_return;
    isClosing = true;
    isGrownupGateOpened = false;
    SetKeypadEnabled(false);
    if (isGrownupGatePassed) {
        GrownupGateEvents::RecordingGrownupGateCompleted();
        GrownupGateEvents::ClosingGrownupGatePassed();
    } else {
        GrownupGateEvents::RecordingGrownupGateDismissed();
        GrownupGateEvents::ClosingGrownupGateFailed();
    }
    GrownupGateEvents::ClosingGrownupGate();
    TopElement->RemoveClass(Classes::SheetActive);
    co_await Delay(Settings::TransitionDurationInMilliseconds);
    if (!IsAlive()) co_return;
    UIView::Hide();
    if (isGrownupGatePassed)
        GrownupGateEvents::ClosedGrownupGatePassed();
    else
        GrownupGateEvents::ClosedGrownupGateFailed();
    GrownupGateEvents::ClosedGrownupGate();
}

// --- The question ---

void GrownupGateView::ResetGrownupGate() {
    TopElement->RemoveClass(Classes::GrownupGateSuccess);
    TopElement->RemoveClass(Classes::GrownupGateError);
    keypadButtonIndicesPressed.clear();
    SelectNumberKeyPadButtonValuesAndCorrectIndices();
    RefreshVisualElementsContent();
    SetKeypadEnabled(true);
}

void GrownupGateView::SelectNumberKeyPadButtonValuesAndCorrectIndices() {
    const std::vector<int> numbers = isSimple ? Numbers(1, 9) : Numbers(10, 98); // 99 would work, too
    do {
        keypadButtonNumberValues = Pick(numbers, GrownupGateKeypadButtonCount);
        std::ranges::sort(keypadButtonNumberValues);
        correctKeypadButtonIndices =
            Pick(Numbers(0, GrownupGateKeypadButtonCount - 1), GrownupGateInputSequenceLength);
        std::ranges::sort(correctKeypadButtonIndices);
    } while (!GrownupGateUtil::IsNumberWordCombinationValid(keypadButtonNumberValues,
                                                            correctKeypadButtonIndices, isSimple));
}

void GrownupGateView::RefreshVisualElementsContent() {
    for (size_t i = 0; i < words.size(); ++i) {
        const int key = correctKeypadButtonIndices[i];
        const int number = keypadButtonNumberValues[size_t(key)];
        words[i]->SetText(Language::Upper(GrownupGateUtil::NumbersSpelled()[size_t(number)]));
        progressDots[i]->RemoveClass(Classes::DotDone);
    }
    for (size_t i = 0; i < keypadButtons.size(); ++i)
        keypadButtons[i]->SetText(std::to_string(keypadButtonNumberValues[i]));
}

void GrownupGateView::SetKeypadEnabled(bool on) {
    for (auto& button : keypadButtons) button->SetEnabled(on);
}

void GrownupGateView::HandleKeypadButtonClicked(int index) {
    size_t currentInputIndex = keypadButtonIndicesPressed.size();
    progressDots[currentInputIndex]->AddClass(Classes::DotDone);
    keypadButtonIndicesPressed.push_back(index);
    GrownupGateEvents::HapticRequested(GrownupGateHapticType::LightTap);
    GrownupGateEvents::TappedNumberButton(int(currentInputIndex));
    if (keypadButtonIndicesPressed.size() == GrownupGateInputSequenceLength)
        CheckInputSequenceCorrectness().Forget();
}

Task<> GrownupGateView::CheckInputSequenceCorrectness() {
    SetKeypadEnabled(false);
    if (keypadButtonIndicesPressed == correctKeypadButtonIndices) {
        isGrownupGatePassed = true;
        GrownupGateEvents::HapticRequested(GrownupGateHapticType::Success);
        GrownupGateEvents::EnteredCorrectInput();
        TopElement->AddClass(Classes::GrownupGateSuccess);
        if (!co_await StaysOpenFor(Settings::ButtonAnimationDurationInMilliseconds)) co_return;
        TopElement->RemoveClass(Classes::SheetActive);
        if (co_await StaysOpenFor(Settings::TransitionDurationInMilliseconds)) Hide();
    } else {
        GrownupGateEvents::HapticRequested(GrownupGateHapticType::Warning);
        GrownupGateEvents::EnteredIncorrectInput();
        GrownupGateEvents::RecordingGrownupGateFailed();
        TopElement->AddClass(Classes::GrownupGateError);
        if (co_await ShakeKeypadContainerHorizontally()) ResetGrownupGate();
    }
}

Task<bool> GrownupGateView::ShakeKeypadContainerHorizontally() {
    constexpr int shortDuration = Settings::ShakeDurationShortInMilliseconds,
                  longDuration = Settings::ShakeDurationLongInMilliseconds;
    static constexpr struct {
        const char* styleClass;
        int milliseconds;
    } shakes[] = {{Classes::ShakeMeLeft, shortDuration},
                  {Classes::ShakeMeRight, longDuration},
                  {Classes::ShakeMeLeft, longDuration},
                  {Classes::ShakeMeRight, shortDuration}};
    for (const auto& shake : shakes) {
        keypadContainer->AddClass(shake.styleClass);
        const bool isStillOpen = co_await StaysOpenFor(shake.milliseconds);
        keypadContainer->RemoveClass(shake.styleClass);
        if (!isStillOpen) co_return false;
    }
    co_return co_await StaysOpenFor(shortDuration);
}

// --- Content preview ---

void GrownupGateView::EnableTemplate(const char* name) {
    for (const char* each : {"TemplateFull", "TemplateLesson", "TemplateLessonGrownup", "TemplateCatchAll"})
        TopElement->Q(each)->SetDisplayed(std::string_view(each) == name);
}

void GrownupGateView::RenderContentForLessonTemplate(int lessonNumber, const std::string& lessonSummaryText) {
    EnableTemplate("TemplateLesson");
    TopElement->Q<Label>("LessonNumberLabel")->SetText("Lesson " + std::to_string(lessonNumber));
    TopElement->Q<Label>("LessonSummaryLabel")->SetText(InsertChild(lessonSummaryText));
}

void GrownupGateView::RenderContentForGrownupLessonTemplate(const std::string& text) {
    EnableTemplate("TemplateLessonGrownup");
    TopElement->Q<Label>("GrownupLessonSummaryLabel")->SetText(text);
}

void GrownupGateView::SetPreview(const char* container, const std::string& category,
                                 const std::string& contentName, const std::string& recommendation) {
    EnableTemplate("TemplateFull");
    for (const char* each :
         {"BookPreviewImageContainer", "GamePreviewImageContainer", "VideoPreviewImageContainer"})
        TopElement->Q(each)->SetDisplayed(std::string_view(each) == container);
    TopElement->Q<Label>("CategoryPreviewLabel")->SetText(category);
    TopElement->Q<Label>("ContentNameLabel")->SetText(contentName);
    TopElement->Q<Label>("RecommendationTextLabel")->SetText(InsertChild(recommendation));
}

static std::string Recommend(const char* content, int unlockLessonIndex) {
    return fmt::format(
        "We recommend you <b>do not show {{child}}</b> this {} until it unlocks at <b>lesson\u00A0{}</b>",
        content, LessonDataManager::LessonNumber(unlockLessonIndex));
}

void GrownupGateView::RenderContentForFullTemplate(int unlockLessonIndex,
                                                   const Asset<BookDataObjectSO>& book) {
    SetPreview("BookPreviewImageContainer", "Book Preview", book->title(),
               Recommend("book", unlockLessonIndex));
    TopElement->Q("BookCoverColor")->Style().backgroundColor = book->coverColor();
    TopElement->Q("BookCoverIllustration")->Style().backgroundImage =
        Resources::Load<Picture>(book->GetCoverSpriteResourcePath());
    TopElement->Q("BookCoRead")->SetDisplayed(book->isCoRead());
}

void GrownupGateView::RenderContentForFullTemplate(int unlockLessonIndex, const Asset<Picture>& previewSprite,
                                                   const std::string& contentName,
                                                   ContentPreviewType previewType) {
    const bool isVideo = previewType == ContentPreviewType::Video;
    SetPreview(isVideo ? "VideoPreviewImageContainer" : "GamePreviewImageContainer",
               EnumName(previewType) + " Preview", contentName,
               Recommend(isVideo ? "video" : "game", unlockLessonIndex));
    // A film's picture is inside a frame. A game's picture is the container's own background.
    const char* pictureElement = isVideo ? "VideoPreviewImage" : "GamePreviewImageContainer";
    TopElement->Q(pictureElement)->Style().backgroundImage = previewSprite;
}

void GrownupGateView::RenderContentForFullTemplate(const Asset<Picture>& previewSprite) {
    SetPreview("GamePreviewImageContainer", "Preview all lessons", "",
               "Sneak a peek at future lessons, but we suggest keeping them a surprise for {child}");
    TopElement->Q("GamePreviewImageContainer")->Style().backgroundImage = previewSprite;
}

void GrownupGateView::RenderContentForCatchAllTemplate() { EnableTemplate("TemplateCatchAll"); }
