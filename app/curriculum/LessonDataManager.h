// LessonDataManager: where everybody finds the curriculum: the sequences of lessons, and what they unlock.
#pragma once

#include "app/base/Singleton.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/curriculum/UnlockCurriculumSo.h"

// The lock on a book, film or game that a lesson brings: it opens once that lesson is done, and names the
// lesson until then.
struct LessonLock {
    bool IsLocked = false;
    int UnlockLessonNumber = 1; // as people read it

    std::string Line() const { return "Unlocks at Lesson " + std::to_string(UnlockLessonNumber); }
};

class LessonDataManager : public Singleton<LessonDataManager> {
public:
    // The sequence that the current child follows: the default one, until the lesson map sets another.
    Asset<LessonSequenceSO> LessonSequence();
    static int LessonNumber(int lessonIndex) { // of that sequence, as people read it, from 1
        return I()->LessonSequence()->ConvertLessonIndexToReadableNumber(lessonIndex);
    }
    Asset<LessonSequenceSO> DefaultLessonSequence() const { return defaultLessonSequence; }
    void SetNewLessonSequence(Asset<LessonSequenceSO> sequence) { lessonSequence = std::move(sequence); }
    Asset<LessonSO> GetGrownupGuideLessonSO() const { return grownupGuideLesson; }
    int HighestPlacementLessonNumber() const { return highestPlacementLessonNumber; }

    // The rewards of all lessons. The keys are places in the default sequence, -1 for what is there from the
    // start; this maps them to places in the current one, and to -1 if the lesson is missing there.
    int GetCurrentLessonSequenceIndexFromDefaultLessonSequenceIndex(int defaultLessonSequenceIndex);
    // For the current child. What has no lesson in its sequence is open.
    LessonLock GetLock(int defaultLessonSequenceIndex);
    Asset<UnlockCurriculumSo> BooksCurriculum() const { return booksCurriculum; }
    Asset<UnlockCurriculumSo> LettersCurriculum() const { return lettersCurriculum; }
    Asset<UnlockCurriculumSo> CharactersCurriculum() const { return charactersCurriculum; }
    Asset<UnlockCurriculumSo> VideosCurriculum() const { return videosCurriculum; }
    Asset<UnlockCurriculumSo> MinigamesCurriculum() const { return minigamesCurriculum; }
    Asset<UnlockCurriculumSo> GrownupGuideCurriculum() const { return grownupGuideCurriculum; }
    // All but the guides; the first with what there is to play in each game.
    std::vector<Asset<UnlockCurriculumSo>> GetAllUnlockCurricula() const;
    std::vector<Asset<UnlockCurriculumSo>> GetAllNonGameContentUnlockCurricula() const;
    std::vector<Asset<LessonRewardDataObjectSO>> GetAllUnlocksForLesson(int lessonIndex) const;

    // Names in any spelling of capitals; none if there is no such game.
    Asset<MinigameDataObjectSO> GetMinigameByName(const std::string& gameName) const;
    Asset<MinigameDataObjectSO> GetMinigameByAnalyticsTitle(const std::string& analyticsTitle) const;
    Asset<UnlockCurriculumSo> GetMinigameContent(MinigameType type) const;

    // Interactive games that the current child has come to, and at least 1.
    int GetCurrentlyAvailableMinigameCount();
    // Marks the games for which the lesson unlocks something.
    void RecordAllGameContentAsNewlyUnlocked(int lessonIndex);
    void ClearAllNewGameContentFlags();

    // Of the whole curriculum, however far the child is.
    int GetInteractiveGameCount() const { return CountGames(false); }
    int GetPrintableGameCount() const { return CountGames(true); }
    int GetBookCount() const;

    void Fields(Archive& archive) override;

private:
    void Created() override;
    Asset<UnlockCurriculumSo> BuildTable(LessonRewardType type);
    using Games = std::vector<std::pair<int, Asset<MinigameDataObjectSO>>>;
    Games Minigames() const; // with the lessons that unlock them
    int CountGames(bool printable) const;

    Asset<LessonSequenceSO> lessonSequence, defaultLessonSequence;
    Asset<UnlockCurriculumSo> startingUnlockedRewardsCurriculum;
    Asset<LessonSO> grownupGuideLesson;
    int highestPlacementLessonNumber = 56;
    Asset<UnlockCurriculumSo> booksCurriculum, lettersCurriculum, charactersCurriculum, videosCurriculum,
        minigamesCurriculum, grownupGuideCurriculum;
};
