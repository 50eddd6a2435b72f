#include "app/base/PrefsUtil.h"
#include "app/engagement/AttributionManager.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/store/Secrets.h"
#include "tests/app/shell/ShellTest.h"

namespace {

class AppStartTest : public ShellTest {
protected:
    AppStartTest() {
        WriteScene("AppStart", "<AppStart/>");
        Scenes::SceneLoaded.Add(*LoadingScreenManager::I(),
                                [this](auto& scene) { scenes.push_back(scene.name); });
    }
    void TearDown() override {
        Device::launchLink.clear();
        ShellTest::TearDown();
    }
    // Starts the app and returns the scenes it goes through.
    std::vector<std::string> Start(const std::function<void()>& meanwhile = {}) {
        scenes.clear();
        Scenes::Load("AppStart");
        Frames(5);
        if (meanwhile) meanwhile();
        Seconds(20);
        EXPECT_FALSE(IsCovered());
        return scenes;
    }

private:
    std::vector<std::string> scenes;
};

using Names = std::vector<std::string>;

} // namespace

TEST_F(AppStartTest, AKnownFamilyGetsToItsMapWhateverTheServerSays) {
    LogIn();
    const auto expectScene = [&](const char* scene, const char* trouble) {
        server.Control("misbehave", fmt::format(R"({{"call": "open-app-sync", {}}})", trouble));
        EXPECT_EQ(Start(), Names({"AppStart", scene})) << trouble;
        server.Control("behave");
    };
    const char* nameless = R"("body": {"status": "success", "data": {"children": [
            {"childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a01", "childsGender": "female",
             "childsName": "your child"}]}})";
    for (const char* trouble : {R"("times": 1)", R"("status": 503)", R"("cut": true)",
                                R"("errors": ["unknown"])", R"("delay": 60000)",
                                R"("body": {"status": "success", "data": {"children": [
            {"childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a01", "childsGender": "female"}]}})",
                                nameless})
        expectScene("LessonsMap", trouble);

    Child(Mila).childsName = ChildModel::DefaultChildName; // without a name of her own
    expectScene("FTUE", nameless);
}

TEST_F(AppStartTest, AStoredLoginNeverTakesATeachersPlace) {
    LogIn();
    Finish(Secrets::WriteCredential(Users().Grownup().loginHash));
    LogInTeacher();
    EXPECT_EQ(Start(), Names({"AppStart", "FTUE"}));
    EXPECT_EQ(Users().Grownup().GrownupId(), 1003);
}

TEST_F(AppStartTest, AnErrorDoesNotStopIt) {
    LogIn();
    Write("layout.xml", "<Element><Element name='Loading' class='fade-out'/>" // no element for the tip
                        "<Element name='RainbowTakeover'/></Element>");
    EXPECT_EQ(Start(), Names({"AppStart", "LessonsMap"}));
    EXPECT_TRUE(HasLogged("going on with the stored data"));
}

TEST_F(AppStartTest, AForcedLogoutBeginsAllOverOnce) {
    LogIn();
    server.Control("misbehave", R"({"errors": ["invalidGrownupCredentials"]})");
    EXPECT_EQ(Start(), Names({"AppStart", "AppStart", "FTUE"}));
}

// The app was killed or the disk was full before the account was deleted.
TEST_F(AppStartTest, AHalfLogoutDoesNotCloseTheAppForGood) {
    LogIn();
    PrefsUtil::SetExplicitlyLoggedOut(true);
    EXPECT_EQ(Start(), Names({"AppStart", "LessonsMap"}));
}

TEST_F(AppStartTest, AStoredLoginOpensTheAccountAgain) {
    LogIn();
    const std::string hash = Users().Grownup().loginHash;
    const struct {
        const char* trouble;
        const char* scene;
    } cases[] = {{R"("times": 1)", "LessonsMap"},
                 {R"("cut": true, "times": 4)", "LessonsMap"}, // the fifth attempt works
                 {R"("cut": true)", "FTUE"},
                 {R"("errors": ["unknown"])", "FTUE"},
                 {R"("errors": ["invalidGrownupCredentials"])", "FTUE"}};
    for (auto& one : cases) {
        Users().Grownup() = GrownupModel::New(); // as after reinstalling the app
        Secrets::WriteCredential(hash).Forget();
        server.Control("misbehave", fmt::format(R"({{"call": "grownup/login", {}}})", one.trouble));
        EXPECT_EQ(Start(), Names({"AppStart", one.scene})) << one.trouble;
        const bool isRefused = one.trouble == cases[4].trouble;
        EXPECT_EQ(Secrets::ReadCredential().Result(), isRefused ? "" : hash) << one.trouble;
        EXPECT_EQ(Users().Grownup().GrownupId(), one.scene == std::string("FTUE") ? -1 : 1001);
        server.Control("behave");
    }

    Users().Grownup() = GrownupModel::New();
    Secrets::WriteCredential(hash).Forget();
    server.Control("misbehave", R"({"call": "grownup/login", "times": 1, "body": {"status": "success",
                                    "data": {"grownupId": 1002, "children": []}}})");
    EXPECT_EQ(Start(), Names({"AppStart", "FTUE"})) << "a family without a child is asked for one";

    Users().Grownup() = GrownupModel::New();
    Secrets::WriteCredential(hash).Forget();
    server.Control("misbehave", R"({"call": "grownup/login", "delay": 600000})");
    EXPECT_EQ(Start([this] { Seconds(15); }), Names({"AppStart", "FTUE"}))
        << "the app doesn't wait minutes for the server";
    server.Control("behave");

    Users().Grownup() = GrownupModel::New();
    Secrets::WriteCredential(hash).Forget();
    PrefsUtil::SetExplicitlyLoggedOut(true);
    EXPECT_EQ(Start(), Names({"AppStart", "FTUE"})) << "after a logout, the stored login isn't used";
}

TEST_F(AppStartTest, ALoginLinkLogsInOrTellsTheLoginPageWhyNot) {
    Device::launchLink = "q?qvdest=login&qvlogintype=parent&qvemail=robin%40family.example";
    EXPECT_EQ(Start(), Names({"AppStart", "FTUE"}));
    EXPECT_EQ(TemporaryData().DeeplinkLoginEmail, "robin@family.example");
    EXPECT_TRUE(TemporaryData().DeeplinkFailedGrownupLoginApiResponse->ContainsError(
        ResponseError::UnvalidatedDevice));

    server.Control("open-mail");
    TemporaryData().PendingDeeplink = {.Destination = DeeplinkDestination::Login,
                                       .Email = "robin@family.example"}; // same address as in the email
    EXPECT_EQ(Start(), Names({"AppStart", "LessonsMap"}));
    secrets.insert(Users().Grownup().loginHash);

    Users().Grownup() = GrownupModel::New();
    Finish(Secrets::ClearCredential());
    AttributionManager::OnDeeplinkReceived("q?qvdest=login&qvlogintype=teacher&qvemail=kim%40school.example");
    EXPECT_EQ(Start(), Names({"AppStart", "FTUE"}));
    EXPECT_TRUE(TemporaryData().DeeplinkSuccessfullyValidatedTeacherEmail);
}

TEST_F(AppStartTest, LinksLeadWhereTheyPoint) {
    LogIn();
    server.Control("misbehave", R"({"call": "open-app-sync", "delay": 300, "times": 1})");
    EXPECT_EQ(Start([] { AttributionManager::OnDeeplinkReceived("q?qvdest=placementassessment"); }),
              Names({"AppStart", "PlacementAssessment"}))
        << "a link that arrives while the app starts";
    Device::launchLink = "q?qvdest=partytime";
    EXPECT_EQ(Start(), Names({"AppStart", "PartyTime"}));
    EXPECT_EQ(Start(), Names({"AppStart", "LessonsMap"})) << "the launch link counts once";
}

TEST_F(AppStartTest, LinksThatComeDuringOnboardingWait) {
    for (const char* link : {"partytime", "login&qvlogintype=parent&qvemail=robin%40family.example"}) {
        EXPECT_EQ(Start([&] {
                      Seconds(5);
                      AttributionManager::OnDeeplinkReceived(std::string("q?qvdest=") + link);
                  }),
                  Names({"AppStart", "FTUE"}))
            << "a link doesn't interrupt onboarding";
        EXPECT_TRUE(TemporaryData().PendingDeeplink);
        TemporaryData().PendingDeeplink.reset();
    }
}

TEST_F(AppStartTest, ATeachersLinksWaitUntilThePinIsTypedAndAPupilChosen) {
    const auto choosePupil = [this] {
        LogInPupil(Finish(QvApi::TeacherAdminGetChildren()).data->children.back()); // has no gender set
    };
    const auto follow = [this] {
        AttributionManager::OnDeeplinkReceived("q?qvdest=partytime");
        Seconds(10);
        return Active();
    };
    LogInTeacher();
    choosePupil();
    EXPECT_EQ(Start(), Names({"AppStart", "FTUE"}));
    EXPECT_EQ(follow(), SceneIndex::FTUE);
    LogInTeacher();
    EXPECT_EQ(follow(), SceneIndex::FTUE);
    choosePupil();
    EXPECT_EQ(AppManager::TakeLinkedScene(), SceneIndex::PartyTime);
}
