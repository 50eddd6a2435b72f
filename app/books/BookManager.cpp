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
    // The controllers listen to BookEvents. They have to end before the next book raises them.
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
            isPunctuationTooltipOpen = true;
    });
    LessonEvents::AllTooltipsViewed.Add(*this, [this] { isPunctuationTooltipOpen = false; });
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
    // The graduation dialog only opens after the transition to this page. Announcing it now keeps the child
    // from opening the book first.
    const bool willShowGraduation = ShouldMarkCoReadGraduationAsSeen() && IsPastPlacementLesson();
    if (willShowGraduation) BookEvents::DialogOpened();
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
    const bool isTask = flags.isLesson && !flags.isReferenceMode;
    if (isTask) // the lesson shows its own exit button
        table.HideExitButton();
    else
        table.ShowExitButton();
    CalculateSliderReadingScale();
}

void BookManager::BuildPages() {
    const auto& pageObjects = renderTextureManager->BuildBook(*book);
    renderTextureManager->SetupStaticPages(/*index*/ 0);
    std::vector<Sprite> illustrations;
    for (const BookPagePair& pair : book->pagePairs)
        illustrations.emplace_back(
            Resources::Load<Picture>(book->GetPageIllustrationResourcePath(pair)).Shared());

    TellLessonThatBookIsOpen();
    std::vector<TooltipTextPair> tooltips = ChooseTooltips();
    pageController = Make<BookPageController>();
    pageController->BuildPages(*book, pageObjects, illustrations, tooltips, ChildsName());
    if (flags.isReferenceMode) { // all pictures are uncovered from the start
        renderTextureManager->ClearScratchCards();
        pageController->HideAllScratchIllustrations();
    }
}

// The lesson then hides its own page.
void BookManager::TellLessonThatBookIsOpen() const {
    if (flags.isReferenceMode)
        LessonEvents::OpenedCanvasBookInReferenceMode();
    else if (flags.isLesson)
        LessonEvents::OpenedCanvasBookLessonActivity();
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
    for (TooltipTextPair tooltip : bookTooltips->tooltipPairs) {
        const bool hasText = !tooltip.text.empty() && !tooltip.text[0].empty();
        // Seen tooltips are remembered by their original texts, without the child's name.
        if (!hasText || PrefsUtil::HasLessonTaskTooltipBeenSeen(tooltip.text[0])) continue;
        for (std::string& text : tooltip.text)
            text = ChildDataHelpers::InsertChildData(text, ChildsName(), /*gender*/ "");
        unseen.push_back(std::move(tooltip));
    }
    return unseen;
}

void BookManager::RecordTooltipSeen(TooltipType type) {
    // The introduction to co-reading only counts as seen if it was in a lesson.
    const bool countsAsSeen = flags.isLesson || type != TooltipType::BookCoReadIntro;
    if (!bookTooltips || !countsAsSeen) return;
    const auto& tooltips = bookTooltips->tooltipPairs;
    const auto tooltip = std::ranges::find(tooltips, type, &TooltipTextPair::type);
    if (tooltip == tooltips.end() || tooltip->text.empty())
        return LogUtil::Error("No tooltip data found for " + EnumName(type), LogContext::Books);
    for (const std::string& text : tooltip->text) PrefsUtil::RecordLessonTaskTooltipSeen(text);
}

// --- The closed book ---

void BookManager::OnBookTableTapped() {
    report->TableTapped(bookFlipped);
    if (bookFlipped) {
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

// With toFront, the front cover ends up on top, otherwise the back cover.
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
    return isOpen && !isPunctuationTooltipOpen && !uiController->IsOpen() && !pageAnimator->IsAnimating();
}

void BookManager::Frame() {
    if (IsAtRest())
        renderTextureManager->EnableScratching(pageIndex);
    else
        renderTextureManager->DisableScratching();
}

void BookManager::NextPage() {
    if (!IsAtRest()) return;
    if (IsPictureLeftToScratch()) {
        // The child's first tap only shows her how to uncover the picture. The second one skips it.
        if (!triedToProgressBeforeFinishingScratchOff) return RemindToScratch();
        pageController->HideScratchTutorialHand(pageIndex);
    }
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

// A picture no longer counts once the child has turned past it.
bool BookManager::IsPictureLeftToScratch() const {
    const bool wasPassedBefore = pageIndex < highestPageViewed;
    return !wasPassedBefore && !renderTextureManager->IsPictureUncovered(pageIndex);
}

void BookManager::RemindToScratch() {
    triedToProgressBeforeFinishingScratchOff = true;
    pageController->ShowScratchTutorialHand(pageIndex);
}

void BookManager::TurnTo(int page) {
    triedToProgressBeforeFinishingScratchOff = false;
    LessonEvents::DismissCurrentTooltip();
    pageController->HidePagePeelsAtIndex(pageIndex);
    pageAnimator->Animate(/*backwards*/ page < pageIndex);
    pageIndex = page;
    renderTextureManager->SetupAnimationPages(pageIndex); // in time for the animation's first frame
}

void BookManager::OnPageTurnAnimationComplete() {
    renderTextureManager->SetupStaticPages(pageIndex);
    if (!isOpen) return; // the child closed the book while the page was turning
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

// True in the lesson with the first book to read alone, if the child has read books with a grown-up before.
// She hasn't if the placement assessment let her start at this lesson.
bool BookManager::IsPastPlacementLesson() const {
    const auto child = Users().CurrentChild();
    if (!child) return false;
    const int graduationIndex = CoReadGraduationLessonIndex();
    const bool isAtGraduation = child->CurrentLessonIndex() == graduationIndex;
    const bool startedEarlier = child->placementLessonIndex < graduationIndex;
    return isAtGraduation && startedEarlier;
}

static void OpenGraduationDialog() {
    const std::string gender = Users().CurrentChild()->childsGender;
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

void BookManager::ShowCoReadGraduation() {
    if (!book || !ShouldMarkCoReadGraduationAsSeen()) return;
    // Even without a dialog, the child has now had her first book to read alone.
    PrefsUtil::RecordCoReadGraduationDialogSeen();
    if (IsPastPlacementLesson()) {
        OpenGraduationDialog();
    } else {
        // If BuildBook has announced a dialog that's no longer due, such as after a sync, the book can't be
        // opened until the dialog is reported as closed.
        BookEvents::DialogClosed();
    }
}
