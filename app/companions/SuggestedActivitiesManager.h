// SuggestedActivitiesManager: opens the sheet with what there is to do until the next lesson, and leads from
// its cards to a book, a game or a task. Whoever comes back from there finds the sheet open, and a star on
// the card.
#pragma once

#include "app/companions/SuggestedActivitiesView.h"
#include "app/map_pages/MapCover.h"
#include "engine/scene/Script.h"
#include "engine/ui/Document.h"

class SoundClip;

class SuggestedActivitiesManager : public Script {
public:
    // The map makes room first.
    Routine Open(std::optional<int> justCompletedIndex = {});
    // The same with any activities, in their order and none of them done.
    Routine ShowVerbose(std::vector<SuggestedActivityInfo> activities);

    void Fields(Archive& archive) override { EACH_FIELD(archive, mainDocument, starClip); }

private:
    void Created() override;
    void SubscribeToCards();
    void RememberActivity(int activityIndex);
    void Hush(); // what the card says, and the sound behind it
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
    Held<MapCover> cover;             // while the sheet is open
    Asset<LessonSO> lesson;           // to which the cards of an open sheet belong
    std::optional<int> doneElsewhere; // what the child did in the scene from which she comes
    Asset<SoundClip> sentence;        // on the card that was tapped last
    TaskHandle soundAfterSentence;
};
