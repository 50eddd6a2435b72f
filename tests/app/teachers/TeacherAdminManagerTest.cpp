#include "app/teachers/TeacherAdminManager.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "tests/app/shell/ShellTest.h"

#include <algorithm>

// Uses the real scene.
class TeacherAdminManagerTest : public ShellTest {
protected:
    TeacherAdminManagerTest() {
        std::filesystem::remove(folder / "Scenes/TeacherAdmin.xml");
        Resources::SetSecondFolder("content");
        LogInTeacher();
    }
    TeacherChild Pupil(const char* name) {
        const auto pupils = Finish(QvApi::TeacherAdminGetChildren()).data->children;
        return *std::ranges::find(pupils, name, &TeacherChild::childsName);
    }
    void OpenClasses() {
        Load(SceneIndex::TeacherAdmin);
        while (!Scenes::Find<TeacherAdminManager>() || IsCovered()) Frames(1);
    }
};

TEST_F(TeacherAdminManagerTest, WhatAPupilHasDoneWithoutANetworkIsReportedBeforeTheNextOnePlays) {
    LogInPupil(Pupil("Ben"));
    OpenClasses();
    SetOffline(true);
    Finish(Users().SetLessonComplete(3));
    SetOffline(false);
    const TeacherChild aiko = Pupil("Aiko");
    TeacherAdminEvents::TeacherConfirmedChildSelected(aiko);
    for (int i = 0; i < 600 && !Users().GetChildById(aiko.childsId); ++i) Frames(1);
    EXPECT_EQ(Users().CurrentChild()->childsName, "Aiko");
    EXPECT_EQ(Pupil("Ben").currentLessonIndex, 4);
}

TEST_F(TeacherAdminManagerTest, ClassesAreSortedByNameAndOtherwiseAsTheyCome) {
    server.Control("misbehave", R"({"call": "teacher/children", "body": {"status": "success", "data": {
        "sections": [{"sectionName": "Otters", "sectionId": 2}, {"sectionName": "Otters", "sectionId": 1},
                     {"sectionName": "Herons", "sectionId": 3}], "children": []}}})");
    std::vector<int> order;
    TeacherAdminEvents::ChildrenFetched.Add(*LoadingScreenManager::I(), [&](const auto& lists) {
        for (auto& section : lists.sections) order.push_back(section.sectionId);
    });
    OpenClasses();
    Seconds(1);
    EXPECT_EQ(order, (std::vector{3, 2, 1}));
}
