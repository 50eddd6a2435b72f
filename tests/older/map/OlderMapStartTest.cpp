#include "app/qvui/events/GrownupGateEvents.h"
#include "app/qvui/events/LessonMapEvents.h"
#include "app/shell/AppManager.h"
#include "app/user/TemporaryDataPersistence.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "engine/sound/SoundSource.h"
#include "engine/ui/Button.h"
#include "engine/ui/Document.h"
#include "engine/ui/Label.h"
#include "tests/app/user/FamilyTest.h"

namespace {

class OlderMapStartTest : public FamilyTest {
protected:
    OlderMapStartTest() {
        MainLoop::Close();
        UseBuiltContent();
        Resources::Load<ObjectTemplate>("Shell/App")->Instantiate();
        LogIn();
    }
    void Open() {
        Scenes::Load("OlderMap");
        Seconds(3);
    }
    static Ref<Element> Notices() { return Scenes::FindObject("Notices")->Get<Document>()->Root(); }
    static std::string Title() { return Notices()->Q<Label>("HeaderText")->Text(); }
    void Press(const char* button) {
        Notices()->Q<Button>(button)->Clicked();
        Seconds(2);
    }
    static bool IsOpen(const char* tab) { return bool(Scenes::FindObject(tab)); }
};

TEST_F(OlderMapStartTest, TheDialogAboutOtherDevicesRepeatsUntilSomebodyHasReadIt) {
    TemporaryData().ShouldShowUpdateDevicesDialog = true;
    for (const char* button : {"CloseButton", "ButtonOne"}) {
        Open();
        EXPECT_EQ(Title(), "Please Update App on All Other Devices") << button;
        Press(button);
        EXPECT_EQ(Title(), "Important Update!") << button;
    }
    Open();
    EXPECT_EQ(Title(), "");
}

TEST_F(OlderMapStartTest, AsksForAnUpdateOnceInARun) {
    for (const char* asked : {"Please Update App", ""}) {
        TemporaryData().ShouldShowAppOutOfDateErrorDialog = true;
        Open();
        EXPECT_EQ(Title(), asked);
        EXPECT_FALSE(TemporaryData().ShouldShowAppOutOfDateErrorDialog);
    }
}

TEST_F(OlderMapStartTest, ChangesToTheAccountReloadTheMap) {
    TemporaryData().PendingDeeplink = {.Destination = DeeplinkDestination::VideosTab};
    Open();
    EXPECT_TRUE(IsOpen("Films"));
    AppManager::I().IsDiskSpaceFull = true;
    UserManager::UserUpdated();
    Seconds(2);
    EXPECT_EQ(Title(), "Device out of storage");
    EXPECT_FALSE(IsOpen("Films"));
}

TEST_F(OlderMapStartTest, MusicThatGrownupsHaveSwitchedOffStaysOff) {
    for (bool isOn : {true, false}) {
        UnsyncedDataPersistence::SetBackgroundMusicEnabled(isOn);
        Open();
        EXPECT_EQ(Scenes::FindObject("Music")->Get<SoundSource>()->IsPlaying(), isOn);
        LessonMapEvents::OpeningBookReading();
        LessonMapEvents::ClosingBookReading();
        EXPECT_EQ(Scenes::FindObject("Music")->Get<SoundSource>()->IsPlaying(), isOn);
    }
}

TEST_F(OlderMapStartTest, AnAddressThatIsWrongLeadsToItsFormBehindTheGate) {
    SetOffline(true); // a sync would restore the server's address
    Users().Grownup().emailStatus = "Invalid";
    Open();
    Seconds(3);
    Press("BannerButtonError");
    const auto form = Scenes::FindObject("Grownup Portal")->Get<Document>()->Root()->Q("EmailForm");
    EXPECT_FALSE(form->IsDisplayed());
    GrownupGateEvents::ClosedGrownupGatePassed();
    GrownupGateEvents::ClosedGrownupGate();
    EXPECT_TRUE(form->IsDisplayed());
}

TEST_F(OlderMapStartTest, ALinkTakesPriorityOverTheGamesTab) {
    TemporaryData().PendingDeeplink = {.Destination = DeeplinkDestination::BooksTab};
    TemporaryData().ShouldOpenGamesTabOnLoad = true;
    Open();
    EXPECT_TRUE(IsOpen("Books"));
    EXPECT_FALSE(IsOpen("Games"));
    EXPECT_FALSE(TemporaryData().PendingDeeplink);

    TemporaryData().PendingDeeplink = {.Destination = DeeplinkDestination::VideosTab};
    AppManager::I().OnDeeplinkReceived();
    EXPECT_TRUE(IsOpen("Films"));
    EXPECT_FALSE(IsOpen("Books"));
}

} // namespace
