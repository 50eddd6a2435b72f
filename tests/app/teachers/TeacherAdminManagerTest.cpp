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
};

TEST_F(TeacherAdminManagerTest, APupilWhoPlaysHereKeepsHerNewAvatar) {
    auto pupils = Finish(QvApi::TeacherAdminGetChildren()).data->children;
    TeacherChild& aiko = *std::ranges::find(pupils, "Aiko", &TeacherChild::childsName);
    const auto child = Finish(QvApi::TeacherSwitchChild(aiko.childsId, aiko.userId)).data.value();
    Users().LoginRemoteGrownup({.emailAddr = "kim@school.example",
                                .children = {std::make_shared<ChildModel>(child)},
                                .teacherId = 1003,
                                .pin = "246810"});
    Load(SceneIndex::TeacherAdmin);
    while (!Scenes::Find<TeacherAdminManager>() || IsCovered()) Frames(1);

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
