// ChildModel: a child and how far it has got. The same record stands in the user file and in the replies of
// the member server.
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

struct ReadinessResponse { // the question by its name
    std::string question;
    bool response = false;
    FIELDS(question, response)
};

// A value that the member server keeps for a child or a grown-up under a name.
struct SettingEntry {
    std::string key;
    JsonValue value;
    int64_t stamp = 0;
    FIELDS(key, value, stamp)
};

ENUM(LessonSurveyResponse, TooEasy, Easy, JustRight, Hard, TooHard, None)

// Values of a child that no member server keeps: whatever a sync brings, this device's stay.
struct ChildOfThisDevice {
    int vavoroVazurPlays = 0, dozuzAvivuPlays = 0, partyTimePlays = 0; // only in memory

    StampedPlace agreed; // with the server, when this device last heard of it
    StampedPlace told;   // to the server, whose answer may have been lost
};

class ChildModel : public ChildOfThisDevice {
public:
    static constexpr const char* DefaultChildName = "your child"; // what texts call a child without a name
    static constexpr const char* ChildGenderMale = "male";
    static constexpr const char* ChildGenderFemale = "female";
    static constexpr const char* ChildGenderUnspecified = "unspecified";

    ChildModel();

    int userId = 0;
    std::string childsId; // the same everywhere, but see UserManager::RecognisePupils
    std::string childsName, childsGender, childsAge = "3";
    int avatarNumber = 0;
    std::string childsClassCode;
    std::vector<ReadinessResponse> readinessResponses;
    std::string lastLessonSurveyResponse = "None"; // the name of a LessonSurveyResponse
    int placementLessonIndex = -1; // despite its name the lesson's number, from 1; 0 or less: none
    int teacherId = 0;
    std::string teacherName;
    std::vector<SettingEntry> settings;
    int lessonNumber = 0; // as the member server sends it

    bool IsCompleted() const;
    bool HasOwnName() const { return !childsName.empty() && childsName != DefaultChildName; }
    int TrueReadinessResponseCount() const;
    void AddReadinessResponses(const std::vector<ReadinessResponse>& responses);
    static std::chrono::year_month_day GetApproximateDateOfBirth(float ageInYears);
    std::string GetSubjectivePronoun(bool capitalize) const;
    std::string GetObjectivePronoun(bool capitalize) const;
    std::string GetPossessivePronoun(bool capitalize) const;
    Asset<Picture> GetAvatar() const;
    Asset<Picture> GetPinAvatar() const;
    std::string ToString() const; // for logs, and to notice changes
    // Takes over all that a grown-up can change, and the progress; the child's ids stay.
    void ImportSerializedFields(const ChildModel& incomingChild);

    // --- Progress ---

    // The number of lessons is an index too: all of them are done.
    int CurrentLessonIndex() const { return place.lesson; }
    void SetCurrentLessonIndex(int index);
    int CurrentTaskIndex() const { return place.task; }
    void SetCurrentTaskIndex(int index) { place.task = std::max(index, 0); }
    int CurrentLessonID() const;
    LessonPlace Place() const { return place; }
    StampedPlace Stamped() const { return {place, lastLessonCompletedStamp}; }
    void MoveTo(LessonPlace place); // the child goes on there; if that is further back, somebody wants it so
    int LastCompletedLessonIndex() const { return std::max(CurrentLessonIndex(), 0) - 1; }
    void ForceSetCurrentLessonIndex(int lessonIndex); // the child begins there, whatever it has done
    void ResetProgress();

    // The curriculum that the indices belong to.
    int CurriculumVersion() const { return std::max(curriculumVersion, 3); }
    void SetCurriculumVersion(int version) { curriculumVersion = version; }
    bool HasCurriculumVersion() const { return curriculumVersion > 0; } // a server's copy may have none
    // A newer app has saved the child, and may have the lessons in another order.
    bool IsOfNewerApp() const;

    // When the progress last changed, in Unix seconds: the newer copy has the later one. Set... never repeats
    // a stamp, whatever the device's clock does.
    int64_t LastLessonCompletedStamp() const { return lastLessonCompletedStamp; }
    void SetLastCompletedLessonToNow();
    void TakeProgress(const ChildModel& other);
    void TakeFromThisDevice(const ChildModel& other);

    // --- Known only to this device; times in Unix seconds ---

    int LastOpenedLessonIndex() const;
    void SetLastOpenedLessonIndex(int index) const;
    int64_t StartLessonDT() const;
    void SetStartLessonDT(int64_t time) const;
    int64_t NextLessonDT() const; // when the next lesson opens
    bool IsNextLessonTimelocked() const;
    void SetNextLessonDT(int64_t time) const;
    // Whether the gifts of the lesson just completed wait on the map.
    bool ShouldRewardCompletedLesson() const;
    void SetLessonToReward(int index) const; // before that lesson counts as done

    void RecordStartLesson(int lessonId) const;
    void StartTimerForNextLessonUnlock() const; // the next lesson opens at midnight
    void ClearTimerForLessonUnlock() const;     // the next lesson is open at once

    void Fields(Archive& archive);

private:
    LessonPlace place{0, 0};
    int curriculumVersion;
    int64_t lastLessonCompletedStamp = 0;
};

// Held by whoever works with a child, which may leave the family meanwhile. `->` on none throws an error that
// says so.
using ChildHandle = Asset<ChildModel>;
using ChildList = std::vector<std::shared_ptr<ChildModel>>;
std::string TextOf(const ChildList& children); // for logs

// Orders children by what the member server keeps of them. No child comes first.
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
