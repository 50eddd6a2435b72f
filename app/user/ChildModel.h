// ChildModel: a child and its progress. The user file and the member server's replies share this record.
#pragma once

#include "app/user/LessonPlace.h"
#include "engine/assets/Asset.h"
#include "engine/base/Fields.h"

#include <chrono>
#include <compare>

class Picture;

ENUM(ReadinessQuestion, LikesHavingBooksRead, PretendsToReadWriteWhilePlaying, MakesUpStoriesForPictures,
     HoldsBookAndTurnsPagesCorrectly, SpeaksInCompleteSentences, RetellsStoriesInOwnWords,
     AnswersQuestionsAboutStories, CanSortObjectsByShape)

struct ReadinessResponse { // `question` is the name of a ReadinessQuestion
    std::string question;
    bool response = false;
    FIELDS(question, response)
};

// A named value that the member server keeps for a child or a grown-up.
struct SettingEntry {
    std::string key;
    JsonValue value;
    int64_t stamp = 0; // when it was set, in Unix seconds
    FIELDS(key, value, stamp)
};

ENUM(LessonSurveyResponse, TooEasy, Easy, JustRight, Hard, TooHard, None)

// Child data that is kept only on this device and never overwritten by the server's copy.
struct ChildOfThisDevice {
    int vavoroVazurPlays = 0, dozuzAvivuPlays = 0, partyTimePlays = 0; // only in memory

    StampedPlace lastSeenOnServer; // the server's place when this device last heard of it
    StampedPlace lastSent;         // the last place sent to the server, which may not have received it
};

class ChildModel : public ChildOfThisDevice {
public:
    static constexpr const char* DefaultChildName = "your child"; // used in texts if a child has no name
    static constexpr const char* ChildGenderMale = "male";
    static constexpr const char* ChildGenderFemale = "female";
    static constexpr const char* ChildGenderUnspecified = "unspecified";

    ChildModel();

    int userId = 0;
    // The same on all devices, but see UserManager::RecognizePupils. Also called childId or childsGuid.
    std::string childsId;
    std::string childsName, childsGender, childsAge = "3";
    int avatarNumber = 0;
    std::string childsClassCode;
    std::vector<ReadinessResponse> readinessResponses;
    std::string lastLessonSurveyResponse = "None"; // the name of a LessonSurveyResponse
    int placementLessonIndex = -1; // despite its name, a lesson number, counted from 1; 0 or less means none
    int teacherId = 0;
    std::string teacherName;
    std::vector<SettingEntry> settings;
    int lessonNumber = 0; // as sent by the member server; the app doesn't use it

    bool IsCompleted() const; // whether the profile has a name, gender and age
    bool HasOwnName() const { return !childsName.empty() && childsName != DefaultChildName; }
    int TrueReadinessResponseCount() const;
    void AddReadinessResponses(const std::vector<ReadinessResponse>& responses);
    static std::chrono::year_month_day GetApproximateDateOfBirth(float ageInYears);
    std::string GetSubjectivePronoun(bool capitalize) const;
    std::string GetObjectivePronoun(bool capitalize) const;
    std::string GetPossessivePronoun(bool capitalize) const;
    Asset<Picture> GetAvatar() const;
    Asset<Picture> GetPinAvatar() const; // for the pin that marks the child's place on the map
    std::string ToString() const;        // for logging and detecting changes
    // Copies the progress and everything a grown-up can edit, but not the ids.
    void ImportSerializedFields(const ChildModel& incomingChild);

    // --- Progress ---

    // The index equals the number of lessons once they're all done. The two setters only convert a stored
    // place. UserManager moves a child with MoveTo, which also updates the stamp.
    int CurrentLessonIndex() const { return place.lesson; }
    void SetCurrentLessonIndex(int index);
    int CurrentTaskIndex() const { return place.task; }
    void SetCurrentTaskIndex(int index) { place.task = std::max(index, 0); }
    int CurrentLessonID() const;
    LessonPlace Place() const { return place; }
    StampedPlace PlaceAndStamp() const { return {place, lastLessonCompletedStamp}; }
    void MoveTo(LessonPlace place); // the child continues there, even if it's further back
    int LastCompletedLessonIndex() const { return std::max(CurrentLessonIndex(), 0) - 1; }
    // Like MoveTo, but also records the lesson before `lessonIndex` as the last one opened.
    void ForceSetCurrentLessonIndex(int lessonIndex);
    void ResetProgress();

    // The curriculum version that the lesson indices refer to.
    int CurriculumVersion() const { return std::max(curriculumVersion, 3); }
    void SetCurriculumVersion(int version) { curriculumVersion = version; }
    bool HasCurriculumVersion() const { return curriculumVersion > 0; } // the server's copy may not have one
    // Whether a newer app version saved the child. Its lessons may be in a different order.
    bool IsFromNewerApp() const;

    // When progress last changed, in Unix seconds; the newer copy has the later stamp. The setter never
    // repeats a stamp, even if the device's clock is wrong.
    int64_t LastLessonCompletedStamp() const { return lastLessonCompletedStamp; }
    void SetLastCompletedLessonToNow();
    void CopyProgress(const ChildModel& other);  // everything but the stamp
    void CopyLocalData(const ChildModel& other); // ChildOfThisDevice, and the stamp if it's later

    // --- Kept on this device only, outside this record; times in Unix seconds ---

    int LastOpenedLessonIndex() const;
    void SetLastOpenedLessonIndex(int index) const;
    int64_t StartLessonDT() const;
    void SetStartLessonDT(int64_t time) const;
    int64_t NextLessonDT() const; // when the next lesson opens
    bool IsNextLessonTimelocked() const;
    void SetNextLessonDT(int64_t time) const;
    // Whether the gifts for the lesson just completed are waiting on the map.
    bool ShouldRewardCompletedLesson() const;
    void SetLessonToReward(int index) const; // call this before marking that lesson complete

    void RecordStartLesson(int lessonId) const;
    void StartTimerForNextLessonUnlock() const; // the next lesson opens at midnight
    void ClearTimerForLessonUnlock() const;     // the next lesson is open at once

    void Fields(Archive& archive);

private:
    LessonPlace place{0, 0};
    int curriculumVersion;
    int64_t lastLessonCompletedStamp = 0;
};

// A handle to a child, who may leave the family later. `->` on an empty one throws a clear error.
using ChildHandle = Asset<ChildModel>;
using ChildList = std::vector<std::shared_ptr<ChildModel>>;
std::string TextOf(const ChildList& children); // for logs

// Sorts children by the data that is synced with the member server. Empty handles come first.
struct SyncedChildDataComparer {
    static std::strong_ordering Compare(const ChildHandle& x, const ChildHandle& y);
};

template <> struct Field<std::shared_ptr<ChildModel>> {
    static void Visit(Archive& archive, std::shared_ptr<ChildModel>& child) {
        if (archive.IsReading() && archive.Null()) archive.Report("there is no child");
        if (!child) child = std::make_shared<ChildModel>();
        Field<ChildModel>::Visit(archive, *child);
    }
};
