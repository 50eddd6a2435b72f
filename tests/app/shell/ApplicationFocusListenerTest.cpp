#include "app/shell/ApplicationFocusListener.h"
#include "tests/app/user/FamilyTest.h"

class ApplicationFocusListenerTest : public FamilyTest {
protected:
    ApplicationFocusListenerTest() {
        std::ofstream(folder / "listener.xml") << "<Object><ApplicationFocusListener/></Object>";
        Resources::Load<ObjectTemplate>("listener")->Instantiate();
        LogIn();
        Seconds(2);
    }
    int LessonOnServer() {
        const std::string data = server.Control("data");
        const std::string name = R"("currentLessonIndex":)";
        return std::stoi(data.substr(data.find(name, data.find(Mila)) + name.size()));
    }
};

TEST_F(ApplicationFocusListenerTest, TheAccountIsUpToDateWhenSomebodyComesBack) {
    SetOffline(true);
    Finish(Users().SetLessonComplete(20));
    SetOffline(false);
    MainLoop::FocusChanged(true);
    Seconds(2);
    EXPECT_EQ(LessonOnServer(), 21);
}
