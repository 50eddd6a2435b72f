#include "engine/base/Json.h"
#include "engine/device/SimulatedDevice.h"
#include "older/records/ServerRecords.h"
#include "tests/engine/EngineTest.h"

#include <tuple>

using namespace std::chrono_literals;

class OlderTest : public EngineTest {
protected:
    OlderTest() {
        SimulatedDevice::I().timeZone = "Europe/Berlin";
        Clock::SetNow(std::chrono::sys_days(2026y / 1 / 5) + 14h + 40min); // 15:40 in Berlin
    }
    ~OlderTest() override { SimulatedDevice::I() = {}; }
};

TEST_F(OlderTest, ACompletedLessonOpensTheNextOneAtNight) {
    ChildData child;
    child.RecordCompletedLesson(0);
    EXPECT_EQ(child.NextLessonDT, Clock::UnixSeconds()); // there's no wait after the first lesson
    EXPECT_EQ(child.Lesson, 1);

    child.Lesson = 5;
    child.Task = 3;
    child.RecordCompletedLesson(3);
    EXPECT_EQ(std::tuple(child.Lesson, child.Task), std::tuple(5, 3));
    child.RecordCompletedLesson(5);
    EXPECT_EQ(std::tuple(child.Lesson, child.NextLesson, child.LastLessonCompleted, child.Task),
              std::tuple(6, 7, 5, 0));
    EXPECT_EQ(child.NextLessonDT, Clock::UnixSeconds() + 9 * 3600);
}

TEST_F(OlderTest, AnOldAccountBecomesANewOne) {
    const auto old = FromJson<std::vector<ChildData>>(R"([
        {"ChildID": 7, "ChildsName": "Ada", "ChildsGender": "female", "DateOfBirth": "2021-07-05",
         "AvatarNumber": 4, "Lesson": 12, "OnboardingLessonsPassed": 3},
        {"ChildID": 8, "ChildsName": "", "ChildsGender": "male", "DateOfBirth": "2021-07-05"},
        {"ChildID": 9, "ChildsName": "Ben", "ChildsGender": "male", "DateOfBirth": "1/6/2021"},
        {"ChildID": 10, "ChildsName": "Cleo", "ChildsGender": "unspecified", "DateOfBirth": "in spring"}
    ])");
    const MigrateGrownupRequest request({.GrownupGuid = "guid", .EmailAddr = "a@b.example", .CohortID = 2},
                                        old, "tablet");
    EXPECT_EQ(request.ToString(), R"(grownupGuid: guid
emailAddr: a@b.example
cohortId: 2
deviceType: android
timeZone: CEST
utcOffset: 01:00:00
children: { 
 Name: Ada
ID: 7
Gender: female
Age: 4.5
Avatar: 4
Lesson Index: 14
Task Index: 0
Name: Ben
ID: 9
Gender: male
Age: 5
Avatar: 0
Lesson Index: 0
Task Index: 0
Name: Cleo
ID: 10
Gender: unspecified
Age: 3
Avatar: 0
Lesson Index: 0
Task Index: 0
 } 
)");
}

TEST_F(OlderTest, ArchivedChildrenDontCount) {
    GrownupData grownup{.NumChildrenRaw = 2, .NumberOfArchivedChildren = 1};
    grownup.AddChildAmount(1);
    EXPECT_EQ(grownup.NumChildren(), 2);
}

TEST_F(OlderTest, TextsSpeakOfTheChild) {
    ChildData child{.ChildID = 7, .ChildsName = "Ada", .ChildsGender = "female", .Lesson = 2};
    EXPECT_EQ(child.ToString(),
              "Ada, ID: 7, isArchived: false. Lesson: 2, Gender: female, OnboardingLessonsPassed: 0");
    EXPECT_EQ(child.GetPronounPersonalLowerCase() + child.GetPronounLowerCase(), "sheher");
    child.ChildsGender = "";
    EXPECT_EQ(child.GetPossessivePronounInLowerCase(), "their");
}
