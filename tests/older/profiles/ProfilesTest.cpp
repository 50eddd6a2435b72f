#include "engine/draw/Camera.h"
#include "older/events/GrownupPortalEvents.h"
#include "older/profiles/UIProfileManagement.h"
#include "tests/app/user/FamilyTest.h"

namespace {

class ProfilesTest : public FamilyTest {
protected:
    ProfilesTest() {
        Resources::SetFolder("older/content");
        Resources::SetSecondFolder("content");
        LogIn();
        Object::New("Eye")->Add<Camera>();
    }
    void Open() {
        page = Resources::Load<ObjectTemplate>("Older/Profiles")->Instantiate();
        Seconds(2);
    }
    bool IsSeen(const std::string& name) const { return page->Find(name)->IsActive(); }
    std::string Text(const std::string& name) const {
        return page->Find(name)->GetBelow<CanvasText>(Object::Among::All)->text;
    }
    void Tell(const std::string& message) { page->Send(message); }

    Ref<Object> page;
};

TEST_F(ProfilesTest, TheServerIsAskedOnceThoughItsAnswerIsNews) {
    const auto syncs = [&] {
        const std::string calls = server.Control("calls");
        size_t count = 0;
        for (size_t at = 0; (at = calls.find("open-app-sync", at)) != calls.npos; ++at) ++count;
        return count;
    };
    const size_t before = syncs();
    Open();
    Seconds(20);
    EXPECT_EQ(syncs(), before + 1);
    EXPECT_TRUE(IsSeen("Account Section"));
    EXPECT_EQ(page->Find("Children")->ChildCount(), 2u);
}

TEST_F(ProfilesTest, ASchoolDistrictKeepsItsChildren) {
    Open();
    page->GetBelow<UIProfileManagementAccount>(Object::Among::All)->Show(Jonas);
    EXPECT_TRUE(IsSeen("Add Child"));
    EXPECT_TRUE(IsSeen("Delete Profile"));
    Users().Grownup().districtId = 1;
    UserManager::UserUpdated();
    EXPECT_FALSE(IsSeen("Add Child"));
    EXPECT_FALSE(IsSeen("Delete Profile"));
}

TEST_F(ProfilesTest, TheTextsFollowTheClass) {
    Open();
    page->GetBelow<UIProfileManagementAccount>(Object::Among::All)->Show(Jonas);
    struct Case {
        int teacherId;
        const char *teacherName, *header, *detail, *button;
    };
    for (auto& [teacherId, teacherName, header, detail, button] :
         {Case{0, "", "Add Jonas to his class", "Have a join code and want to add Jonas to his class?",
               "Enter Join Code"},
          Case{7, "Mx. Larsen", "Current class teacher: Mx. Larsen",
               "Have a join code and want to add Jonas to a different class?", "Join Another Class"},
          Case{7, "", "Add Jonas to another class",
               "Have a join code and want to add Jonas to a different class?", "Join Another Class"}}) {
        Child(Jonas).teacherId = teacherId;
        Child(Jonas).teacherName = teacherName;
        UserManager::UserUpdated();
        EXPECT_EQ(Text("Class Heading"), header);
        EXPECT_EQ(Text("Class Text"), detail);
        EXPECT_EQ(Text("Join Class"), button);
    }
    GrownupPortalEvents::ClassJoinCodeSuccess(Jonas, "OTTERS01", "Kim"); // the sync with her data may fail
    EXPECT_EQ(Text("Class Heading"), "Current class teacher: Kim");
}

TEST_F(ProfilesTest, ToolsForStaffNeedAPasscodeOfTheBuild) {
    const auto opens = [&](const std::string& typed) {
        Open();
        Tell("OnAdminMenuOpened");
        page->Find("Passcode Field")->Get<CanvasTextField>()->SetText(typed);
        Tell("OnAdminButtonClicked");
        const bool isOpen = IsSeen("Staff Tools");
        page->Destroy();
        return isOpen;
    };
    EXPECT_FALSE(opens(""));
    EXPECT_FALSE(opens("Otter27"));
    UIProfileManagement::ADMIN_PASSCODES = {"Otter27"};
    EXPECT_FALSE(opens("otter27"));
    EXPECT_TRUE(opens("Otter27"));
    UIProfileManagement::ADMIN_PASSCODES.clear();
}

} // namespace
