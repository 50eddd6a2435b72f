// SuggestedActivitiesManager: opens the sheet of activities to do until the next lesson. Its cards open a
// book, a game or a task. When the child comes back, the sheet is open and the card gets a star.
#pragma once

#include "app/companions/SuggestedActivitiesView.h"
#include "app/map_pages/MapCover.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;

class SuggestedActivitiesManager : public Script {
public:
    // Clears the map, then opens the sheet. An activity that the child has just completed gets its star.
    Routine Open(std::optional<int> justCompletedIndex = {});
    // Shows any activities, in the given order and with none completed.
    Routine ShowVerbose(std::vector<SuggestedActivityInfo> activities);

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument, starClip); }

private:
    void Created() override;
    void SubscribeToSheet();
    void SubscribeToCards();
    void SubscribeToCardSounds();
    void ReopenAfterActivity();
    static void MarkLaunchedGameComplete();
    void RememberActivity(int activityIndex);
    void StopVoice(); // stops the card's voice and the sound after it
    // Returns the index of the activity that the child is coming back from, if any. -1 means that the child
    // has other cards by now.
    static std::optional<int> MarkPendingActivityComplete();
    Routine ClearSpaceForSheet();
    void Fill(const std::vector<IndexedSuggestedActivity>& activities, std::optional<int> justCompletedIndex);
    void OnClosedSuggestedActivities();

    Routine NavigateToBook(int bookNumber);
    void DoTask(int activityIndex, int lessonIndex, int taskIndex);
    void OnBookExited();

    Ref<Document> mainDocument;
    Asset<SoundClip> starClip;
    Held<SuggestedActivitiesView> view;
    Held<MapCover> cover;                        // held while the sheet is open
    Asset<LessonSO> lesson;                      // the lesson that the open sheet's cards belong to
    std::optional<int> completedInPreviousScene; // an activity's index
    Asset<SoundClip> sentence;                   // from the card that was tapped last
    TaskHandle soundAfterSentence;
};
