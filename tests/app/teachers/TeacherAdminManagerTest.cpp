#include "app/teachers/TeacherAdminManager.h"
#include "app/qvui/events/TeacherAdminEvents.h"
#include "tests/app/shell/ShellTest.h"

#include <algorithm>

// The real scene.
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
    void Play(const TeacherChild& pupil) {
        const auto child = Finish(QvApi::TeacherSwitchChild(pupil.childsId, pupil.userId)).data.value();
        Users().LoginRemoteGrownup({.emailAddr = "kim@school.example",
                                    .children = {std::make_shared<ChildModel>(child)},
                                    .teacherId = 1003,
                                    .pin = "246810"});
    }
    void OpenClasses() {
        Load(SceneIndex::TeacherAdmin);
        while (!Scenes::Find<TeacherAdminManager>() || IsCovered()) Frames(1);
    }
};

TEST_F(TeacherAdminManagerTest, WhatAPupilHasDoneWithoutANetworkIsToldBeforeTheNextOnePlays) {
    Play(Pupil("Ben"));
    OpenClasses();
    GoOffline(true);
    Finish(Users().SetLessonComplete(3));
    GoOffline(false);
    const TeacherChild aiko = Pupil("Aiko");
    TeacherAdminEvents::TeacherConfirmedChildSelected(aiko);
    for (int i = 0; i < 600 && !Users().GetChildById(aiko.childsId); ++i) Frames(1);
    EXPECT_EQ(Users().CurrentChild()->childsName, "Aiko");
    EXPECT_EQ(Pupil("Ben").currentLessonIndex, 4);
}

TEST_F(TeacherAdminManagerTest, APupilWhoPlaysHereKeepsHerNewAvatar) {
    TeacherChild aiko = Pupil("Aiko");
    Play(aiko);
    OpenClasses();

    struct Case {
        const char* answer;
        int chosen, kept;
    };
    for (auto& [answer, chosen, kept] : {Case{R"("errors": ["unknown"])", 8, aiko.avatarNumber},
                                         Case{R"("cut": true)", 7, 7}, Case{R"("delay": 100)", 6, 6}}) {
        server.Control("misbehave", fmt::format(R"({{"call": "set-avatar", "times": 1, {}}})", answer));
        aiko.avatarNumber = chosen;
        TeacherAdminEvents::NewAvatarSelected(aiko);
        Seconds(3);
        EXPECT_EQ(Stored().children.front()->avatarNumber, kept) << answer;
    }

    server.Control("misbehave", R"({"call": "set-avatar", "times": 1, "delay": 1000})");
    for (int chosen : {4, 5}) {
        aiko.avatarNumber = chosen;
        TeacherAdminEvents::NewAvatarSelected(aiko);
    }
    Seconds(3);
    EXPECT_EQ(Stored().children.front()->avatarNumber, 5);
}
