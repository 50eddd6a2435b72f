#include "app/companions/SuggestedActivitiesManager.h"

#include "app/base/PrefsUtil.h"
#include "app/curriculum/LessonDataManager.h"
#include "app/engagement/AnalyticsManager.h"
#include "app/lessons/LessonAssetManager.h"
#include "app/media/VoiceClip.h"
#include "app/qvui/ThemeManager.h"
#include "app/qvui/events/BookEvents.h"
#include "app/qvui/events/LessonsMapEvents.h"
#include "app/qvui/events/MapTabEvents.h"
#include "app/qvui/events/RuzuCharacterEvents.h"
#include "app/qvui/events/SuggestedActivitiesEvents.h"
#include "app/shell/CameraManager.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/user/SuggestedActivityCompletionService.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UserManager.h"
#include "engine/sound/SoundClip.h"

COMPONENT(SuggestedActivitiesManager)

using Events = SuggestedActivitiesEvents;

static Asset<BookDataObjectSO> FindBook(int number) {
    for (auto& [lesson, book] : LessonDataManager::I()->BooksCurriculum()->All<BookDataObjectSO>())
        if (book->id == number) return book;
    return {};
}

void SuggestedActivitiesManager::Created() {
    ThemeManager::KeepFittedToScreen(mainDocument);
    view =
        Make<SuggestedActivitiesView>(mainDocument->Root()->Q("SuggestedActivities"), /*hideOnAwake*/ true);
    view->StarLanding.Add(*this, [this] {
        CameraManager::I()->PlayOnce(starClip);
        RuzuCharacterEvents::ClickedRuzuInteraction(); // Ruzu responds to the star as if she had been tapped
    });
    SubscribeToSheet();
    SubscribeToCards();
    SubscribeToCardSounds();
    if (Child()) ReopenAfterActivity();
}

void SuggestedActivitiesManager::SubscribeToSheet() {
    for (auto* event : {&Events::OpeningSuggestedActivities, &RuzuCharacterEvents::RuzuButtonClicked})
        event->Add(*this, [this] { Start(Open()); });
    Events::ClosingSuggestedActivities.Add(*this, [this] {
        lesson = nullptr;
        view->Hide();
        StopVoice();
    });
    Events::ClosedSuggestedActivities.Add(*this, [this] { OnClosedSuggestedActivities(); });
    // If the child has done the next lesson on another device, the open sheet is outdated and closes.
    UserManager::UserUpdated.Add(*this, [this] {
        if (lesson && lesson != SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities())
            Events::ClosingSuggestedActivities();
    });
}

// When the child comes back from an activity in another scene, opens the sheet, where the activity's card
// gets a star.
void SuggestedActivitiesManager::ReopenAfterActivity() {
    completedInPreviousScene = MarkPendingActivityComplete();
    MarkLaunchedGameComplete();
    MapTabEvents::InitialStartupRevealReady.Add(*this, [this] {
        const auto completed = std::exchange(completedInPreviousScene, std::nullopt);
        if (!completed) return;
        // If a sync has brought new cards in the meantime, none of them is completed, and no star is due.
        if (PrefsUtil::HasChildCompletedSuggestedActivity(Child()->childsId, *completed))
            Start(Open(completed));
    });
}

// A game that was opened from the Games tab can complete a card, too. The sheet doesn't open for that.
void SuggestedActivitiesManager::MarkLaunchedGameComplete() {
    const auto game = std::exchange(TemporaryData().LastLaunchedMinigameId, std::nullopt);
    if (game) SuggestedActivityCompletionService::TryMarkGameCompleted(*game);
}

// --- The sheet ---

Routine SuggestedActivitiesManager::Open(std::optional<int> justCompletedIndex) {
    co_await ClearSpaceForSheet();
    view->Show(); // the sheet opens before it's filled, so that it can be closed even if filling it fails
    if (!justCompletedIndex) AnalyticsManager::I().SuggestedActivitiesOpen();
    lesson = SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities();
    Fill(SuggestedActivitiesDataService::GetSortedActivities(*lesson), justCompletedIndex);
}

Routine SuggestedActivitiesManager::ShowVerbose(std::vector<SuggestedActivityInfo> activities) {
    co_await ClearSpaceForSheet();
    view->Show();
    Fill(SuggestedActivitiesDataService::GetActivities(activities), {});
}

// Hides the map's tabs and bars. If that fails, the sheet opens anyway.
Routine SuggestedActivitiesManager::ClearSpaceForSheet() {
    RuzuCharacterEvents::SheetOpening();
    cover = Make<MapCover>(); // until the sheet has closed
    try {
        if (MapTabEvents::HideTabsAsync) co_await MapTabEvents::HideTabsAsync(/*animate*/ true, {});
    } catch (const Cancelled&) {
        throw; // the map is closing, so the sheet mustn't open
    } catch (...) { ReportCaughtError(); }
    // Behind the loading screen, nobody would see the sheet open.
    co_await Until([] { return !LoadingScreenManager::I()->IsLoading(); });
}

void SuggestedActivitiesManager::Fill(const std::vector<IndexedSuggestedActivity>& activities,
                                      std::optional<int> justCompletedIndex) {
    std::vector<SoundFileType> sounds;
    for (auto& activity : activities) sounds.push_back(activity.activityInfo.soundFileType);
    LessonAssetManager::PreloadAudioAssets(sounds);
    view->SetData(activities, *Child(), FindBook(1), justCompletedIndex);
}

void SuggestedActivitiesManager::OnClosedSuggestedActivities() {
    RuzuCharacterEvents::SheetClosed();
    cover = nullptr;
    LessonsMapEvents::BringBackFogOfWar();
}

// --- Opening a card and coming back ---

void SuggestedActivitiesManager::SubscribeToCards() {
    Events::CardTapped.Add(*this, [](SuggestedActivityType type) {
        AnalyticsManager::I().SuggestedActivitiesCardTap(type, Child()->CurrentLessonIndex());
    });
    Events::ClickedSuggestedActivityBookButton.Add(*this, [this](int activityIndex, int bookNumber) {
        RememberActivity(activityIndex);
        Start(NavigateToBook(bookNumber));
    });
    // MapSuggestions opens the game, so this handler only remembers and reports the choice.
    Events::ClickedSuggestedActivityGameButton.Add(*this, [this](int activityIndex, const std::string& game) {
        RememberActivity(activityIndex);
        AnalyticsManager::I().GamePlay(game, /*isLocked*/ false, GameLocation::SuggestedActivities);
    });
    Events::ClickedSuggestedActivityTaskButton.Add(*this,
                                                   [this](int activityIndex, int lessonIndex, int taskIndex) {
                                                       DoTask(activityIndex, lessonIndex, taskIndex);
                                                   });
    BookEvents::ExitButtonTapped.Add(*this, [this] { OnBookExited(); });
}

// Cards for activities at home read out their text when tapped. Some then play the sound they're about.
void SuggestedActivitiesManager::SubscribeToCardSounds() {
    Events::SayActivity.Add(*this, [this](const std::string& text) {
        soundAfterSentence.Stop();
        sentence = Resources::Load<SoundClip>("Lessons/Activities/" + VoiceClipName(text));
        CameraManager::I()->Say(sentence);
    });
    Events::PlayOneShot.Add(*this, [this](SoundFileType sound) {
        // The same tap has just started the sentence. Without a pause after it, the sound would seem to be
        // part of the last word.
        constexpr double Pause = 0.4;
        const double delay = sentence ? sentence->Length() + Pause : 0;
        soundAfterSentence = After(delay, [sound] {
            CameraManager::I()->Say(LessonAssetManager::GetAudioClipForSoundFileType(sound));
        });
    });
}

// Remembers which card to complete when the child comes back, and makes sure that a second tap does nothing.
void SuggestedActivitiesManager::RememberActivity(int activityIndex) {
    if (activityIndex >= 0) TemporaryData().PendingSuggestedActivityIndex = activityIndex;
    view->SetItemsInteractable(false);
    StopVoice();
}

void SuggestedActivitiesManager::StopVoice() {
    soundAfterSentence.Stop();
    CameraManager::I()->StopVoice();
}

std::optional<int> SuggestedActivitiesManager::MarkPendingActivityComplete() {
    const auto pending = std::exchange(TemporaryData().PendingSuggestedActivityIndex, std::nullopt);
    const bool hasCard = pending && *pending >= 0;
    if (hasCard) PrefsUtil::RecordChildCompletedSuggestedActivity(Child()->childsId, *pending);
    return pending;
}

// Number 0 opens only the shelf, where the child picks a book.
Routine SuggestedActivitiesManager::NavigateToBook(int bookNumber) {
    Events::ClosingSuggestedActivities();
    co_await Until([this] { return view->IsHidden(); }, 1);
    if (!view->IsHidden()) co_return; // someone has reopened the sheet, so the book stays closed
    MapTabEvents::TabPressed(MapTab::Books);
    if (auto book = FindBook(bookNumber)) MapTabEvents::BookCellTapped(book->bookContents);
}

void SuggestedActivitiesManager::OnBookExited() {
    const auto completed = MarkPendingActivityComplete();
    if (!completed) return;
    MapTabEvents::TabPressed(MapTab::Lessons);
    const bool hasCard = *completed >= 0;
    if (hasCard) Start(Open(completed));
}

void SuggestedActivitiesManager::DoTask(int activityIndex, int lessonIndex, int taskIndex) {
    const TaskType type = SuggestedActivitiesDataService::GetActualTaskType(lessonIndex, taskIndex);
    RememberActivity(activityIndex);
    // The lesson's scene reads these three when it starts, and opens the task at once.
    Child()->SetLastOpenedLessonIndex(lessonIndex);
    TemporaryData().DirectTaskIndex = taskIndex;
    TemporaryData().DirectTaskType = type;
    LoadingScreenManager::I()->LoadWithRainbowTransition(SceneIndex::Lessons, type).Forget();
}
