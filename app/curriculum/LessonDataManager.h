// LessonDataManager: access to the curriculum: the lesson sequences and what they unlock.
#pragma once

#include "app/base/Singleton.h"
#include "app/curriculum/LessonSequenceSO.h"
#include "app/curriculum/UnlockCurriculumSo.h"

// The lock on a book, film or game. It opens once a certain lesson is done, and shows that lesson's number
// until then.
struct LessonLock {
    bool IsLocked = false;
    int UnlockLessonNumber = 1; // as shown to users

    std::string Line() const { return "Unlocks at Lesson " + std::to_string(UnlockLessonNumber); }
};

class LessonDataManager : public Singleton<LessonDataManager> {
public:
    // The current child's lesson sequence. It's the default one until the lesson map sets another.
    Asset<LessonSequenceSO> LessonSequence();
    static int LessonNumber(int lessonIndex) { // in that sequence, as shown to users, from 1
        return I()->LessonSequence()->ConvertLessonIndexToReadableNumber(lessonIndex);
    }
    Asset<LessonSequenceSO> DefaultLessonSequence() const { return defaultLessonSequence; }
    void SetNewLessonSequence(Asset<LessonSequenceSO> sequence) { lessonSequence = std::move(sequence); }
    Asset<LessonSO> GetGrownupGuideLessonSO() const { return grownupGuideLesson; }
    int HighestPlacementLessonNumber() const { return highestPlacementLessonNumber; }

    // The curricula below store rewards by lesson index in the default sequence, or -1 if they're available
    // from the start. This converts such an index to the current sequence; -1 if the lesson isn't in it.
    int GetCurrentLessonSequenceIndexFromDefaultLessonSequenceIndex(int defaultLessonSequenceIndex);
    // For the current child. Anything whose lesson isn't in her sequence is unlocked.
    LessonLock GetLock(int defaultLessonSequenceIndex);
    Asset<UnlockCurriculumSo> BooksCurriculum() const { return booksCurriculum; }
    Asset<UnlockCurriculumSo> LettersCurriculum() const { return lettersCurriculum; }
    Asset<UnlockCurriculumSo> CharactersCurriculum() const { return charactersCurriculum; }
    Asset<UnlockCurriculumSo> VideosCurriculum() const { return videosCurriculum; }
    Asset<UnlockCurriculumSo> MinigamesCurriculum() const { return minigamesCurriculum; }
    Asset<UnlockCurriculumSo> GrownupGuideCurriculum() const { return grownupGuideCurriculum; }
    // All curricula except the guides. The second list also leaves out the letters, words and levels that
    // lessons unlock for each game.
    std::vector<Asset<UnlockCurriculumSo>> GetAllUnlockCurricula() const;
    std::vector<Asset<UnlockCurriculumSo>> GetAllNonGameContentUnlockCurricula() const;
    // From all these curricula, so the index is one in the default sequence.
    std::vector<Asset<LessonRewardDataObjectSO>> GetAllUnlocksForLesson(int lessonIndex) const;

    // Ignores case. Null if there is no such game.
    Asset<MinigameDataObjectSO> GetMinigameByName(const std::string& gameName) const;
    Asset<MinigameDataObjectSO> GetMinigameByAnalyticsTitle(const std::string& analyticsTitle) const;
    Asset<UnlockCurriculumSo> GetMinigameContent(MinigameType type) const;

    // The number of interactive games that the current child has unlocked, but at least 1. Games of the same
    // type count as one.
    int GetCurrentlyAvailableMinigameCount();
    // Marks the games that the lesson unlocks, or for which it unlocks new content. Its index is one in the
    // default sequence.
    void RecordAllGameContentAsNewlyUnlocked(int lessonIndex);
    void ClearAllNewGameContentFlags();

    // For the whole curriculum, regardless of progress.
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
