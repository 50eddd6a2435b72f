#include "app/shell/ApplicationFocusListener.h"
#include "app/engagement/AnalyticsManager.h"
#include "tests/app/user/FamilyTest.h"

class ApplicationFocusListenerTest : public FamilyTest {
protected:
    ApplicationFocusListenerTest() {
        std::ofstream(folder / "listener.xml") << "<Object><ApplicationFocusListener/></Object>";
        Resources::Load<ObjectTemplate>("listener")->Instantiate();
        AnalyticsManager::I().AnalyticsManagerReady = true;
        LogIn();
        Seconds(2);
    }
    int LessonOnServer() {
        const std::string data = server.Control("data");
        const std::string name = R"("currentLessonIndex":)";
        return std::stoi(data.substr(data.find(name, data.find(Mila)) + name.size()));
    }
    size_t EventsOnServer() { return FromJson<std::vector<JsonValue>>(server.Control("events")).size(); }
};

TEST_F(ApplicationFocusListenerTest, EverythingIsSentOnceTheDeviceReachesTheServerAgain) {
    GoOffline(true);
    const size_t events = EventsOnServer();
    Finish(Users().SetLessonComplete(20));
    AnalyticsManager::I().PrintableActivitiesViewed("sheet");
    Seconds(600);
    server.Control("misbehave", R"({"body": "<html>Please log in to our network</html>"})");
    GoOffline(false);
    Seconds(30);
    EXPECT_NE(LessonOnServer(), 21);
    server.Control("behave");
    Seconds(60);
    EXPECT_EQ(LessonOnServer(), 21);
    EXPECT_EQ(EventsOnServer(), events + 1);
}
