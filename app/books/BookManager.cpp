#include "app/books/BookManager.h"

#include "app/base/ChildDataHelpers.h"
#include "app/base/LogUtil.h"
#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/curriculum/LessonRewards.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/qvui/DialogDataModel.h"
#include "app/qvui/DialogText.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonEvents.h"
#include "app/user/ChildModel.h"
#include "app/user/UserManager.h"
#include "engine/base/Text.h"
#include "engine/device/Screen.h"

COMPONENT(BookManager)

// In a lesson, the book is below the lesson's own buttons. Elsewhere, it's above whatever opened it.
static constexpr int OrderInLesson = -1, OrderInLibrary = 20;

static std::string ChildsName() {
    const auto child = Users().CurrentChild();
    return child && !child->childsName.empty() ? child->childsName : ChildModel::DefaultChildName;
}

void BookManager::Fields(Archive& archive) {
    EACH_FIELD(archive, mainDocument, renderTextureManager, tableAnimationManager, pageAnimator,
               bookTooltips);
}

void BookManager::Created() { RegisterEvents(); }

void BookManager::Destroyed() {
    if (!report) return; // BuildBook was never called
    // Both listen to BookEvents, which the next book will also raise.
    pageController = nullptr;
    uiController = nullptr;
    report->Exited(highestPageViewed);
}

void BookManager::RegisterEvents() {
    BookEvents::BookOnTableTapped.Add(*this, [this] { OnBookTableTapped(); });
    BookEvents::OnBookOpened.Add(*this, [this] { OnBookOpeningAnimationComplete(); });
    BookEvents::CloseButtonTapped.Add(*this, [this] { CloseBook(); });
    BookEvents::PageTurnForwardsTapped.Add(*this, [this] { NextPage(); });
    BookEvents::PageTurnBackwardsTapped.Add(*this, [this] { PreviousPage(); });
    BookEvents::PageTurnAnimationComplete.Add(*this, [this] { OnPageTurnAnimationComplete(); });
    BookEvents::TextboxTapped.Add(*this, [this] { OpenSliderReading(); });
    BookEvents::SliderReadingCloseButtonTapped.Add(*this, [this] { uiController->HideSliders(); });
    BookEvents::ScratchCardProgressMade.Add(*this, [this] {
        LessonEvents::DismissCurrentTooltip();
        pageController->HideScratchIllustration(pageIndex);
    });
    BookEvents::ScratchCardCleared.Add(*this, [this](int page) { OnScratchCardCleared(page); });
    BookEvents::TooltipShown.Add(*this, [this](TooltipType type) { RecordTooltipSeen(type); });
    LessonEvents::ShowTooltip.Add(*this, [this](const TooltipRequest& request) {
        if (std::ranges::any_of(request.tooltips, &TooltipData::IsPunctuationTooltip))
            isExplainingMark = true;
    });
    LessonEvents::AllTooltipsViewed.Add(*this, [this] { isExplainingMark = false; });
    LessonEvents::CompletedTaskOpenTransition.Add(*this, [this] { ShowCoReadGraduation(); });
}

// --- Building ---

void BookManager::BuildBook(Asset<BookContentsSO> bookContents, BookAvailability availability,
                            const TextboxData& parsedHintPrompt, const std::string& instructionsPrompt,
                            BookLessonFlags lessonFlags) {
    book = std::move(bookContents);
    flags = lessonFlags;
    report.emplace(book, availability, flags.isLesson);

    pageAnimator->SetupSizes();
    tableAnimationManager->SetupBook(
        BookColors::ConvertCoverColorEnumToColor(book->coverColor),
        Sprite(Resources::Load<Picture>(book->GetCoverSpriteResourcePath()).Shared()), book->title,
        book->isCoRead);
    BuildUi(parsedHintPrompt, instructionsPrompt);
    BuildPages();
    Screen::Changed.Add(*this, [this] { FitScreen(); });
    const bool isGraduation = ShouldMarkCoReadGraduationAsSeen() && IsPastPlacementLesson();
    if (isGraduation) BookEvents::DialogOpened(); // the dialog is about to open: see ShowCoReadGraduation
    report->Built();
}

void BookManager::BuildUi(const TextboxData& hint, const std::string& instructions) {
    ThemeManager::KeepFittedToScreen(mainDocument);
    mainDocument->SetOrder(flags.isLesson ? OrderInLesson : OrderInLibrary);
    uiController = Make<BookUiController>(mainDocument->Root(), flags.isLesson);
    BookTableView& table = uiController->Table();
    table.SetPageCount(NumPages());
    table.SetHintText(hint);
    table.SetInstructionText(instructions);
    const bool isTask = flags.isLesson && !flags.isReferenceMode; // the lesson has its own exit button
    if (isTask)
        table.HideExitButton();
    else
        table.ShowExitButton();
    CalculateSliderReadingScale();
}

void BookManager::BuildPages() {
    const auto& pageObjects = renderTextureManager->BuildBook(*book);
    renderTextureManager->SetupStaticPages(0);
    std::vector<Sprite> illustrations;
    for (const BookPagePair& pair : book->pagePairs)
        illustrations.emplace_back(
            Resources::Load<Picture>(book->GetPageIllustrationResourcePath(pair)).Shared());

    if (flags.isReferenceMode) {
        LessonEvents::OpenedCanvasBookInReferenceMode();
        renderTextureManager->ClearScratchCards();
    } else if (flags.isLesson) {
        LessonEvents::OpenedCanvasBookLessonActivity();
    }
    std::vector<TooltipTextPair> tooltips = ChooseTooltips();
    pageController = Make<BookPageController>();
    pageController->BuildPages(*book, pageObjects, illustrations, tooltips, ChildsName());
    if (flags.isReferenceMode) pageController->HideAllScratchIllustrations();
}

void BookManager::FitScreen() {
    pageAnimator->FinishAtOnce();
    pageAnimator->SetupSizes();
    tableAnimationManager->FitScreen();
    renderTextureManager->FitScreen();
    renderTextureManager->SetupStaticPages(pageIndex);
}

// --- Bubbles that explain something new ---

std::vector<TooltipTextPair> BookManager::ChooseTooltips() const {
    if (!bookTooltips || flags.isReferenceMode) return {};
    std::vector<TooltipTextPair> tooltips = BuildUnseenTooltipData();
    if (!flags.isLesson)
        std::erase_if(tooltips, [](auto& tooltip) { return tooltip.type != TooltipType::BookCoReadIntro; });
    return tooltips;
}

std::vector<TooltipTextPair> BookManager::BuildUnseenTooltipData() const {
    std::vector<TooltipTextPair> unseen;
    for (TooltipTextPair pair : bookTooltips->tooltipPairs) {
        const bool hasText = !pair.text.empty() && !pair.text[0].empty();
        if (!hasText || PrefsUtil::HasLessonTaskTooltipBeenSeen(pair.text[0])) continue;
        for (std::string& text : pair.text) text = ChildDataHelpers::InsertChildData(text, ChildsName(), "");
        unseen.push_back(std::move(pair));
    }
    return unseen;
}

void BookManager::RecordTooltipSeen(TooltipType type) {
    // Outside a lesson, the introduction to co-reading appears again until a lesson has shown it.
    const bool appearsAgain = type == TooltipType::BookCoReadIntro && !flags.isLesson;
    if (!bookTooltips || appearsAgain) return;
    const auto& pairs = bookTooltips->tooltipPairs;
    const auto pair = std::ranges::find(pairs, type, &TooltipTextPair::type);
    if (pair == pairs.end() || pair->text.empty())
        return LogUtil::Error("No tooltip data found for " + EnumName(type), LogContext::Books);
    for (const std::string& text : pair->text) PrefsUtil::RecordLessonTaskTooltipSeen(text);
}

// --- The closed book ---

void BookManager::OnBookTableTapped() {
    report->TableTapped(bookFlipped);
    if (bookFlipped) { // after the last page, the back cover is on top
        bookFlipped = false;
        tableAnimationManager->FlipToFront();
    } else {
        OpenBook();
    }
}

void BookManager::OpenBook() {
    if (NumPages() == 0) return;
    pageIndex = 0;
    renderTextureManager->SetupStaticPages(pageIndex);
    tableAnimationManager->Open(LeftPage(), RightPage());
    report->OpeningStarted();
}

void BookManager::OnBookOpeningAnimationComplete() {
    isOpen = true;
    ShowPage();
    report->Opened();
}

void BookManager::CloseBook(bool toFront) {
    if (!isOpen) return;
    isOpen = false;
    pageAnimator->FinishAtOnce();
    LessonEvents::DismissCurrentTooltip();
    pageController->HidePagePeelsAtIndex(pageIndex);
    tableAnimationManager->Close(LeftPage(), RightPage(), toFront);
    bookFlipped = !toFront;
}

BookTableAnimationManager::Page BookManager::LeftPage() const {
    return {pageController->GetPageColorsAtIndex(pageIndex).left, renderTextureManager->LeftPage()};
}
BookTableAnimationManager::Page BookManager::RightPage() const {
    return {pageController->GetPageColorsAtIndex(pageIndex).right, renderTextureManager->RightPage()};
}

// --- Pages ---

bool BookManager::IsAtRest() const {
    return isOpen && !isExplainingMark && !uiController->IsOpen() && !pageAnimator->IsAnimating();
}

void BookManager::Frame() {
    if (IsAtRest())
        renderTextureManager->EnableScratching(pageIndex);
    else
        renderTextureManager->DisableScratching();
}

void BookManager::NextPage() {
    if (!IsAtRest()) return;
    const bool mustScratchFirst = RemindToScratch();
    if (mustScratchFirst) return;

    const bool isLastPage = pageIndex + 1 >= NumPages();
    if (isLastPage) {
        report->Completed();
        CloseBook(/*toFront*/ false);
    } else {
        TurnTo(pageIndex + 1);
    }
}

void BookManager::PreviousPage() {
    if (!IsAtRest()) return;
    if (pageIndex > 0)
        TurnTo(pageIndex - 1);
    else
        CloseBook();
}

// A covered picture stops the child once. The second time, she can continue.
bool BookManager::RemindToScratch() {
    const bool wasPassedBefore = pageIndex < highestPageViewed;
    if (wasPassedBefore || renderTextureManager->IsPictureUncovered(pageIndex)) return false;
    if (triedToProgressBeforeFinishingScratchOff) {
        pageController->HideScratchTutorialHand(pageIndex);
        return false;
    }
    triedToProgressBeforeFinishingScratchOff = true;
    pageController->ShowScratchTutorialHand(pageIndex);
    return true;
}

void BookManager::TurnTo(int page) {
    triedToProgressBeforeFinishingScratchOff = false;
    LessonEvents::DismissCurrentTooltip();
    pageController->HidePagePeelsAtIndex(pageIndex);
    pageAnimator->Animate(page < pageIndex);
    pageIndex = page;
    renderTextureManager->SetupAnimationPages(pageIndex);
}

void BookManager::OnPageTurnAnimationComplete() {
    renderTextureManager->SetupStaticPages(pageIndex);
    if (!isOpen) return; // it was closed while the page was turning
    highestPageViewed = std::max(highestPageViewed, pageIndex);
    ShowPage();
}

void BookManager::ShowPage() {
    pageController->FinishedShowingPageAtIndex(pageIndex);
    report->PageShown(pageIndex);
}

void BookManager::OnScratchCardCleared(int page) {
    pageController->JiggleScratchOffPagePeel(page);
    report->PictureRevealed(page);
}

// --- Reading ---

void BookManager::OpenSliderReading() {
    if (!IsAtRest()) return;
    LessonEvents::DismissCurrentTooltip();
    report->SlidersOpened(pageIndex);
    uiController->ShowSliders(GetSliderDataForPage(pageIndex), CurrentPair().PageColorLeft);
}

std::vector<SoundSliderData> BookManager::GetSliderDataForPage(int page) const {
    const std::string text =
        ChildDataHelpers::InsertChildNameBook(book->pagePairs[size_t(page)].RawChildText, ChildsName());
    std::vector<SoundSliderData> sliders;
    for (std::string_view line : Split(text, '/')) {
        SoundSliderData slider = SoundSliderData::Of(GraphemeData::ParseGraphemesFromString(Trim(line)));
        slider.VariableWidth = true;
        sliders.push_back(std::move(slider));
    }
    return sliders;
}

void BookManager::CalculateSliderReadingScale() {
    std::vector<SoundSliderData> sliders;
    for (int page = 0; page < NumPages(); ++page)
        for (SoundSliderData& slider : GetSliderDataForPage(page)) sliders.push_back(std::move(slider));
    const bool allSingleLines = int(sliders.size()) == NumPages();
    uiController->CalculateSliderReadingScale(sliders, allSingleLines);
}

// --- The first book the child reads alone ---

static bool HasBookToReadAlone(const LessonSO& lesson) {
    for (auto& reward : lesson.rewardDataObjects) {
        const auto* book = dynamic_cast<const BookDataObjectSO*>(reward.Get());
        if (book && !book->isCoRead()) return true;
    }
    return false;
}

int BookManager::CoReadGraduationLessonIndex() {
    const auto sequence = LessonDataManager::I() ? LessonDataManager::I()->LessonSequence() : nullptr;
    if (!sequence) return -1;
    for (int i = 0; i < sequence->LessonCount(); ++i)
        if (HasBookToReadAlone(*sequence->GetLessonSO(i))) return i;
    return -1;
}

bool BookManager::ShouldMarkCoReadGraduationAsSeen() const {
    const bool isLessonTask = flags.isLesson && !flags.isPreviewMode && !flags.isReferenceMode;
    const bool isFirstReading = isLessonTask && !flags.isTaskCompleted;
    if (!Users().CurrentChild() || !isFirstReading || book->isCoRead) return false;
    return !PrefsUtil::HasCoReadGraduationDialogBeenSeen();
}

// Only a child who started before this lesson has read books together with a grown-up.
bool BookManager::IsPastPlacementLesson() const {
    const auto child = Users().CurrentChild();
    if (!child) return false;
    const int graduationIndex = CoReadGraduationLessonIndex();
    const bool isAtGraduation = child->CurrentLessonIndex() == graduationIndex;
    const bool startedEarlier = child->placementLessonIndex < graduationIndex;
    return isAtGraduation && startedEarlier;
}

void BookManager::ShowCoReadGraduation() {
    if (!book || !ShouldMarkCoReadGraduationAsSeen()) return;
    const auto child = Users().CurrentChild();
    PrefsUtil::RecordCoReadGraduationDialogSeen();
    if (!IsPastPlacementLesson()) {
        BookEvents::DialogClosed(); // no dialog opens, so don't wait for it
        return;
    }
    const std::string gender = child->childsGender;
    LessonEvents::OpenDialog({
        .Variant = DialogVariant::Fullscreen,
        .Character = DialogCharacter::Zez,
        .Title = ChildDataHelpers::InsertChildData("{childname} has graduated from co-read books!",
                                                   ChildsName(), gender),
        .MessageText =
            ChildDataHelpers::InsertChildData(TextOf(DialogText::CoReadGraduation), ChildsName(), gender),
        .FirstButtonText = "OK, got it!",
        .ShouldCloseAfterResponse = true,
        .AfterCloseCallback = [](DialogCloseSource) { BookEvents::DialogClosed(); },
    });
    LessonEvents::InitiatingDialogConfettiParticles(1.5f);
}
