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
        RuzuCharacterEvents::ClickedRuzuInteraction();
    });
    for (auto* event : {&Events::OpeningSuggestedActivities, &RuzuCharacterEvents::RuzuButtonClicked})
        event->Add(*this, [this] { Start(Open()); });
    Events::ClosingSuggestedActivities.Add(*this, [this] {
        lesson = nullptr;
        view->Hide();
        StopVoice();
    });
    Events::ClosedSuggestedActivities.Add(*this, [this] { OnClosedSuggestedActivities(); });
    // If the next lesson has been completed on another device, there are new activities.
    UserManager::UserUpdated.Add(*this, [this] {
        if (lesson && lesson != SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities())
            Events::ClosingSuggestedActivities();
    });
    SubscribeToCards();
    if (Child()) ReopenAfterActivity();
}

// When the child comes back from an activity in another scene, opens the sheet and gives its card a star.
void SuggestedActivitiesManager::ReopenAfterActivity() {
    completedInPreviousScene = MarkPendingActivityComplete();
    const auto game = std::exchange(TemporaryData().LastLaunchedMinigameId, std::nullopt);
    if (game) SuggestedActivityCompletionService::TryMarkGameCompleted(*game);
    MapTabEvents::InitialStartupRevealReady.Add(*this, [this] {
        const auto completed = std::exchange(completedInPreviousScene, std::nullopt);
        if (!completed) return;
        // A sync may have brought new cards in the meantime, none of them completed.
        if (PrefsUtil::HasChildCompletedSuggestedActivity(Child()->childsId, *completed))
            Start(Open(completed));
    });
}

// --- The sheet ---

Routine SuggestedActivitiesManager::Open(std::optional<int> justCompletedIndex) {
    co_await ClearSpaceForSheet();
    view->Show(); // comes first, so that the sheet can be closed even if filling it fails
    if (!justCompletedIndex) AnalyticsManager::I().SuggestedActivitiesOpen();
    lesson = SuggestedActivitiesDataService::GetLessonSoWithCurrentSuggestedActivities();
    Fill(SuggestedActivitiesDataService::GetSortedActivities(*lesson), justCompletedIndex);
}

Routine SuggestedActivitiesManager::ShowVerbose(std::vector<SuggestedActivityInfo> activities) {
    co_await ClearSpaceForSheet();
    view->Show();
    Fill(SuggestedActivitiesDataService::GetActivities(activities), {});
}

// The sheet opens even if hiding the tabs fails.
Routine SuggestedActivitiesManager::ClearSpaceForSheet() {
    RuzuCharacterEvents::SheetOpening();
    cover = Make<MapCover>();
    try {
        if (MapTabEvents::HideTabsAsync) co_await MapTabEvents::HideTabsAsync(/*animate*/ true, {});
    } catch (const Cancelled&) { throw; } catch (...) {
        ReportCaughtError();
    }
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
    Events::SayActivity.Add(*this, [this](const std::string& text) {
        soundAfterSentence.Stop();
        sentence = Resources::Load<SoundClip>("Lessons/Activities/" + VoiceClipName(text));
        CameraManager::I()->Say(sentence);
    });
    Events::PlayOneShot.Add(*this, [this](SoundFileType sound) {
        constexpr double Pause = 0.4; // otherwise the sound would seem to be part of the last word
        const double delay = sentence ? sentence->Length() + Pause : 0;
        soundAfterSentence = After(delay, [sound] {
            CameraManager::I()->Say(LessonAssetManager::GetAudioClipForSoundFileType(sound));
        });
    });
    Events::ClickedSuggestedActivityBookButton.Add(*this, [this](int activityIndex, int bookNumber) {
        RememberActivity(activityIndex);
        Start(NavigateToBook(bookNumber));
    });
    // MapSuggestions opens the game.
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

// Also makes sure that a second tap does nothing.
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
    if (!view->IsHidden()) co_return; // someone has reopened the sheet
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
    Child()->SetLastOpenedLessonIndex(lessonIndex);
    TemporaryData().DirectTaskIndex = taskIndex;
    TemporaryData().DirectTaskType = type;
    LoadingScreenManager::I()->LoadWithRainbowTransition(SceneIndex::Lessons, type).Forget();
}
