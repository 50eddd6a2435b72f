#include "app/engagement/AnalyticsLocations.h"
#include "app/grownups/GrownupZoneDialogHelper.h"
#include "app/grownups/GrownupZoneForms.h"
#include "app/grownups/GrownupZoneRequests.h"
#include "app/grownups/LogoutDialog.h"
#include "app/grownups/WhatsNextContentProvider.h"
#include "app/grownups/WhatsNextView.h"
#include "app/qvui/DialogText.h"
#include "app/user/AccountChanges.h"
#include "app/user/TemporaryDataPersistence.h"
#include "engine/device/Language.h"
#include "engine/draw/Markup.h"
#include "engine/ui/Button.h"
#include "engine/ui/LayoutTemplate.h"
#include "engine/ui/TextField.h"
#include "tests/app/user/FamilyTest.h"

using Requests = GrownupZoneRequests;

class GrownupZoneTest : public FamilyTest {};

// A bar stands for the caret.
TEST_F(GrownupZoneTest, ACodeGetsItsHyphenWhileItIsTyped) {
    constexpr struct {
        const char *before, *now, *shown;
    } cases[] = {
        {"abc", "abcd|", "abcd-|"},
        {"abcd-", "abcd-e|", "abcd-e|"},
        {"abcd-e", "abcd-|", "abcd|"},
        {"abcd", "abcde|", "abcd-e|"},
        {"abcd-", "abcd|", "abc|"},
        {"abcd-efg", "abcd|efg", "abc|e-fg"},
        {"abcd-efg", "aX|bcd-efg", "aX|bc-defg"},
        {"abcd-efg", "abcdX|-efg", "abcd-X|efg"},
        {"a", "a-b|", "ab|"},
        {"", " AB12 CD34 XY|", "AB12-CD34|"},
        {"abcd-efgh", "abcd-efghi|", "abcd-efgh|"},
        {"OTTE-RS01", "HERONS01|", "HERO-NS01|"}, // pasted over it
        {"OTTE-RS01", "OTTERS01|", "OTTE-RS01|"},
        {"ab", "aßb|", "ab|"},
    };
    for (auto& [before, withCaret, shown] : cases) {
        std::string now = withCaret;
        size_t caret = Language::CodePoints(now).find(U'|');
        std::erase(now, '|');
        std::string result = JoinCodeEntryView::Format(before, now, caret);
        EXPECT_EQ(result.insert(caret, "|"), shown) << before << " > " << withCaret;
    }
}

TEST_F(GrownupZoneTest, ALongTextIsCutAtABlankAndStaysBold) {
    const std::string words = "Mila reads <b>";
    const std::string many(118, 'a');
    EXPECT_FALSE(WhatsNextView::NeedsTruncation(words + many + "</b>é")) << "130 letters are seen";
    EXPECT_TRUE(WhatsNextView::NeedsTruncation(words + many + "</b>éé"));
    EXPECT_EQ(WhatsNextView::TruncateText(words + "a " + many + "</b> and more"), "Mila reads <b>a</b>...");
    EXPECT_EQ(WhatsNextView::TruncateText(std::string(200, 'x')), std::string(130, 'x') + "...");
    EXPECT_EQ(WhatsNextView::TruncateText(Literal("<b>") + " " + many + many), Literal("<b>") + "...");
}

TEST_F(GrownupZoneTest, WhatComesNextIsToldForEachLesson) {
    EXPECT_FALSE(WhatsNextContentProvider::GetContent(0, "Mia", "female")) << "no data yet";
    std::filesystem::create_directories(folder / "Data");
    std::ofstream(folder / "Data/WhatsNext.json")
        << R"({"entries": [{"items": [{"title": "{Child}'s day", "body": "{child} {reads/read}."},
                                      {"title": "Afterwards", "body": ""}]}, {"items": []}]})";
    const auto next = WhatsNextContentProvider::GetContent(0, "Mia", "female");
    EXPECT_EQ(next->Title, "Mia's day");
    EXPECT_EQ(next->Body, "Mia reads.\n\n<b>Afterwards</b>");
    EXPECT_EQ(WhatsNextContentProvider::GetContent(0, "{a/b}", "")->Title, "{a/b}'s day");
    for (int lesson : {-1, 1, 2}) EXPECT_FALSE(WhatsNextContentProvider::GetContent(lesson, "Mia", "female"));
}

TEST_F(GrownupZoneTest, WhatTheServerHasTakenIsKeptOnTheDevice) {
    LogIn();
    EXPECT_TRUE(Finish(Requests::SaveGrownupProfile({"Nora", "nora@family.example", "Mom"})).isDone);
    EXPECT_TRUE(Finish(Requests::SaveChildProfile(Jonas, {"Jon", "unspecified", 3})).isDone);

    Resources::SetSecondFolder("content"); // what the dialog about the network says
    GoOffline(true);
    EXPECT_EQ(Finish(Requests::SaveGrownupProfile({.name = "Lou"})).message,
              "No network connection. Please try again.");
    EXPECT_FALSE(Finish(Requests::SaveChildProfile(Jonas, {.name = "Joe"})).isDone);
    StartOn("tablet");
    EXPECT_EQ(Users().Grownup().grownupName, "Nora");
    EXPECT_EQ(Users().Grownup().emailAddr, "nora@family.example");
    EXPECT_EQ(Users().Grownup().emailStatus, "unknown") << "nobody has written to the new address yet";
    EXPECT_EQ(Child(Jonas).childsName, "Jon");
    EXPECT_EQ(Child(Jonas).avatarNumber, 3);
}

TEST_F(GrownupZoneTest, AChangeWaitsOnlyForThoseOfTheSameThing) {
    LogIn();
    server.Control("misbehave", R"({"call":"edit-grownup","delay":60000,"times":1})");
    const auto address = Requests::SaveGrownupProfile({.email = "nora@family.example"});
    EXPECT_TRUE(Finish(Requests::SaveChildProfile(Jonas, {.name = "Jon"})).isDone);
    EXPECT_FALSE(address.IsOver());
    EXPECT_EQ(AccountChanges::LatestGrownup().email, "nora@family.example") << "the form is opened again";
    const auto name = Requests::SaveGrownupProfile({.name = "Nora"});
    EXPECT_TRUE(AccountChanges::AreUnderWay());
    server.Control("behave");
    EXPECT_TRUE(Finish(address).isDone && Finish(name).isDone);
    EXPECT_FALSE(AccountChanges::AreUnderWay());
    EXPECT_EQ(Stored().grownupName, "Nora");
    EXPECT_EQ(Stored().emailAddr, "nora@family.example");
}

// Another device changes the address and the relation while the page is open.
TEST_F(GrownupZoneTest, AnOpenProfileSendsNoOldValueThatNobodyHasEdited) {
    Resources::SetFolder("content");
    const auto page = Resources::Load<LayoutTemplate>("Layouts/GrownupZone/GrownupProfile")->Instantiate();
    const auto form = Make<GrownupProfileView>(page);
    form->SetData({"Robin", "robin@family.example", "Mom"});
    page->Q<TextField>("GrownupProfileNameInput")->SetText("Nora");
    form->UpdateData({"Lou", "robin@new.example", "Dad"});
    EXPECT_EQ(page->Q<TextField>("GrownupProfileNameInput")->Text(), "Nora");
    GrownupChange sent;
    GrownupZoneEvents::GrownupProfileSaveRequested.Add(*form, [&](const auto& change) { sent = change; });
    page->Q<Button>("Save")->Clicked();
    EXPECT_EQ(sent, GrownupChange{.name = "Nora"});
}

TEST_F(GrownupZoneTest, AFormThatIsOpenedAgainOffersNothingThatWasRefusedOrReplacedSince) {
    Resources::SetFolder("content");
    const auto page = Resources::Load<LayoutTemplate>("Layouts/GrownupZone/GrownupProfile")->Instantiate();
    const auto form = Make<GrownupProfileView>(page);
    const auto email = page->Q<TextField>("GrownupProfileEmailInput");
    const GrownupChange known{"Robin", "robin@family.example", "Mom"};
    form->SetData(known);
    email->SetText("robin@familly.example");
    form->SetData(known);
    EXPECT_EQ(email->Text(), "robin@familly.example") << "nobody has saved it yet";
    form->TakeRefusal();
    EXPECT_EQ(email->Text(), "robin@familly.example") << "it can be corrected";
    form->SetData(known);
    EXPECT_EQ(email->Text(), "robin@family.example");
    email->SetText("robin@familly.example");
    form->SetData(known.With({.email = "robin@new.example"})); // saved on another page
    EXPECT_EQ(email->Text(), "robin@new.example");
}

// Another device has renamed the child, and this one doesn't know it yet.
TEST_F(GrownupZoneTest, WhatSomebodyHasTouchedIsSentAlsoIfThisDeviceBelievesItIsSo) {
    LogIn();
    ChildModel elsewhere = Child(Jonas);
    elsewhere.childsName = "Jonny";
    Finish(QvApiManager::UpdateChild(elsewhere));
    Resources::SetFolder("content");
    const auto page = Resources::Load<LayoutTemplate>("Layouts/GrownupZone/EditProfile")->Instantiate();
    const auto form = Make<EditProfileView>(page);
    form->SetData(ChildChange::Of(Child(Jonas)));
    for (const char* name : {"Jon", "Jonas"}) page->Q<TextField>("EditProfileNameInput")->SetText(name);
    EXPECT_FALSE(page->Q<Button>("Save")->IsEnabled()) << "nothing is new";
    form->TakeFailure(false);
    EXPECT_TRUE(page->Q<Button>("Save")->IsEnabled()) << "the server may have taken the other name";
    form->SetKnown(ChildChange::Of(Child(Jonas)));
    page->Q<Button>("Avatar3")->Clicked();
    ChildChange sent;
    GrownupZoneEvents::EditProfileSaveRequested.Add(*form, [&](const auto& change) { sent = change; });
    page->Q<Button>("Save")->Clicked();
    EXPECT_TRUE(Finish(Requests::SaveChildProfile(Jonas, sent)).isDone);
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Child(Jonas).childsName, "Jonas");
}

// Whoever has sent a code can leave the page, and open it for the next child before the answer comes.
TEST_F(GrownupZoneTest, TheAnswerToACodeTakesNoneThatWasTypedSince) {
    Resources::SetFolder("content");
    const auto page = Resources::Load<LayoutTemplate>("Layouts/GrownupZone/JoinCodeEntry")->Instantiate();
    const auto form = Make<JoinCodeEntryView>(page);
    const auto field = page->Q<TextField>("JoinCodeTextField");
    form->SetData(Mila);
    field->SetText("OTTERS01");
    page->Q<Button>("Save")->Clicked();
    form->SetData(Jonas);
    field->SetText("HERONS01");
    form->TakeSuccess();
    EXPECT_EQ(field->Text(), "HERO-NS01");
    page->Q<Button>("Save")->Clicked();
    form->TakeSuccess();
    EXPECT_EQ(field->Text(), "");
}

TEST_F(GrownupZoneTest, AChangeBringsNoOldValueOfAnotherField) {
    LogIn();
    server.Control("misbehave", R"({"call":"update-child","delay":60000,"times":1})");
    const auto avatar = Requests::SaveChildProfile(Mila, {.avatarNumber = 5});
    const auto name = Requests::SaveChildProfile(Mila, {.name = "Milena"});
    while (server.HeldBack() == 0) Frames(1);
    ChildModel elsewhere = Child(Mila);
    elsewhere.childsGender = ChildModel::ChildGenderUnspecified;
    elsewhere.avatarNumber = 5;
    Finish(QvApiManager::UpdateChild(elsewhere));
    Finish(Users().SyncUserWithServer());
    server.Control("behave");
    EXPECT_TRUE(Finish(avatar).isDone && Finish(name).isDone);
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Child(Mila).childsName, "Milena");
    EXPECT_EQ(Child(Mila).childsGender, ChildModel::ChildGenderUnspecified);
    EXPECT_EQ(Child(Mila).avatarNumber, 5);
}

TEST_F(GrownupZoneTest, ARefusedChangeTakesNoLaterOneAlong) {
    LogIn();
    const auto email = Requests::SaveGrownupProfile({.email = "sam@web.example"}); // another family's
    const auto name =
        Requests::SaveGrownupProfile({.name = "Nora", .email = "sam@web.example"}); // still there
    EXPECT_TRUE(Finish(email).isRefused);
    EXPECT_TRUE(Finish(name).isDone);

    server.Control("misbehave", R"({"call": "update-child", "times": 1, "status": 422,
                                    "body": {"errors": [["childsName", "It is odd"]]}})");
    const auto oddName = Requests::SaveChildProfile(Mila, {.name = "Odd"});
    const auto avatar = Requests::SaveChildProfile(Mila, {.avatarNumber = 9});
    EXPECT_TRUE(Finish(oddName).isRefused);
    EXPECT_TRUE(Finish(avatar).isDone);
    EXPECT_EQ(Child(Mila).childsName, "Mila");
}

// The sync was asked before the server had the name, and brings another device's avatar.
TEST_F(GrownupZoneTest, ASavedNameIsSeenAtOnceThoughASyncWasUnderWay) {
    LogIn();
    server.Control("misbehave", R"({"call":"update-child","delay":60000,"times":1})");
    const auto name = Requests::SaveChildProfile(Jonas, {.name = "Jonny"});
    while (server.HeldBack() == 0) Frames(1);
    ChildModel before = Child(Jonas);
    before.avatarNumber = 5;
    server.Control("misbehave", fmt::format(R"({{"call":"open-app-sync","times":1,"body":{{
                                                 "status":"success","data":{{"children":[{}]}}}}}})",
                                            ToJson(before)));
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Child(Jonas).avatarNumber, 5);
    server.Control("behave");
    EXPECT_TRUE(Finish(name).isDone);
    EXPECT_EQ(Child(Jonas).childsName, "Jonny");
}

TEST_F(GrownupZoneTest, ALateAnswerBringsNoOldAddress) {
    LogIn();
    server.Control("misbehave", R"({"call":"edit-grownup","delay":60000,"times":1})");
    const auto name = Requests::SaveGrownupProfile({.name = "Nora"});
    while (server.HeldBack() == 0) Frames(1);
    Finish(QvApiManager::ChangeEmail("robin@new.example")); // on another device
    Finish(Users().SyncUserWithServer());
    server.Control("behave");
    EXPECT_TRUE(Finish(name).isDone);
    EXPECT_EQ(Stored().grownupName, "Nora");
    EXPECT_EQ(Stored().emailAddr, "robin@new.example");
}

TEST_F(GrownupZoneTest, AnAnswerEmptiesOnlyTheMessageToSupportThatItBelongsTo) {
    Resources::SetFolder("content");
    const auto page = Resources::Load<LayoutTemplate>("Layouts/GrownupZone/ContactSupport")->Instantiate();
    const auto form = Make<ContactSupportView>(page);
    std::vector<GrownupZoneEvents::SupportRequest> sent;
    GrownupZoneEvents::ContactSupportSubmitRequested.Add(
        *form, [&](const auto& request) { sent.push_back(request); });
    const auto message = page->Q<TextField>("ContactSupportMessageInput");
    for (const char* text : {"It is loud.", "It is too quiet."}) {
        form->SetData({"Robin", "robin@family.example", "Feedback", ""});
        message->SetText(text);
        page->Q<Button>("Save")->Clicked();
    }
    ASSERT_EQ(sent.size(), 2u);
    form->TakeAnswer(sent[0], true);
    EXPECT_EQ(message->Text(), "It is too quiet.");
    form->TakeAnswer(sent[1], true);
    EXPECT_EQ(message->Text(), "");
}

using Request = std::function<Task<GrownupZoneAnswer>()>;

TEST_F(GrownupZoneTest, ALostAnswerIsNoRefusal) {
    LogIn();
    Resources::SetSecondFolder("content"); // what the dialog about the network says
    const std::pair<const char*, Request> cases[] = {
        {"edit-grownup", [] { return Requests::SaveGrownupProfile({"Nora", "nora@family.example", "Mom"}); }},
        {"update-child", [] { return Requests::SaveChildProfile(Jonas, {.name = "Jonny"}); }},
        {"use-class-code", [] { return Requests::JoinClass(Jonas, "HERO-NS01"); }},
        {"archive-child", [] { return Requests::DeleteChild(Mila); }},
    };
    for (auto& [call, request] : cases) {
        server.Control("misbehave", fmt::format(R"({{"call":"{}","status":503,"times":1}})", call));
        EXPECT_FALSE(Finish(request()).isDone) << call;
        server.Control("misbehave", fmt::format(R"({{"call":"{}","cut":true,"times":1}})", call));
        EXPECT_TRUE(Finish(request()).isDone) << call;
    }
    EXPECT_EQ(Stored().grownupName + Stored().emailAddr + Stored().grownupRelation,
              "Noranora@family.exampleMom");
    ASSERT_EQ(Stored().children.size(), 1u);
    EXPECT_EQ(Stored().children[0]->childsName, "Jonny");
    EXPECT_EQ(Stored().children[0]->teacherName, "Mx. Larsen");
}

TEST_F(GrownupZoneTest, ANameWhoseAnswerWasLostComesOnceTheServerCanBeAsked) {
    LogIn();
    Resources::SetSecondFolder("content"); // what the dialog about the network says
    server.Control("misbehave", R"({"cut":true})");
    EXPECT_FALSE(Finish(Requests::SaveGrownupProfile({"Nora", "robin@family.example", "Mom"})).isDone);
    server.Control("behave");
    server.Control("misbehave", R"({"call":"edit-grownup","errors":["email"],"times":1})");
    EXPECT_FALSE(Finish(Requests::SaveGrownupProfile({.email = "robin"})).isDone);
    StartOn("tablet");
    Finish(Users().SyncUserWithServer());
    Frames(60);
    EXPECT_EQ(Stored().grownupName, "Nora");
    EXPECT_EQ(Stored().grownupRelation, "Mom");
}

TEST_F(GrownupZoneTest, WhoeverLogsOutIsPromisedNoWayBackThatMayBeWrong) {
    LogIn();
    Resources::SetSecondFolder("content"); // the words
    const auto promises = [] {
        return LogoutDialog({}).MessageText.find("You can log in again with robin@family.example.") == 0;
    };
    EXPECT_TRUE(promises());
    Users().Grownup().emailStatus = GrownupModel::InvalidEmailStatus;
    EXPECT_FALSE(promises()) << "mails come back";
    Users().Grownup().emailStatus = GrownupModel::ValidEmailStatus;
    GoOffline(true);
    Finish(Requests::SaveGrownupProfile({.email = "nora@family.example"}));
    EXPECT_TRUE(promises()) << "nothing has left the device";
    GoOffline(false);
    server.Control("misbehave", R"({"cut":true})");
    Finish(Requests::SaveGrownupProfile({.email = "nora@family.example"}));
    EXPECT_EQ(LogoutDialog({}).MessageText,
              "You can log in again with robin@family.example, or with the new address if you have just "
              "changed it.");
    server.Control("behave");
    Finish(Users().SyncUserWithServer());
    Frames(60);
    EXPECT_EQ(LogoutDialog({}).MessageText, "You can log in again with nora@family.example.");
}

TEST_F(GrownupZoneTest, AnAddressWhoseAnswerWasLostIsKnownAsSoonAsALoginTellsIt) {
    LogIn();
    Resources::SetSecondFolder("content"); // the words
    server.Control("misbehave", R"({"call":"edit-grownup","cut":true,"times":1})");
    server.Control("misbehave", R"({"call":"open-app-sync","status":503})");
    EXPECT_TRUE(Finish(Requests::SaveGrownupProfile({.email = "nora@family.example"})).isDone);
    EXPECT_EQ(LogoutDialog({}).MessageText, "You can log in again with nora@family.example.");
}

TEST_F(GrownupZoneTest, WhoeverLogsOutIsToldWhatTheServerHasNotHeardYet) {
    Resources::SetSecondFolder("content"); // the words
    for (bool isTeacher : {false, true}) {
        if (isTeacher) {
            LogInTeacher();
            const char* aiko = "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b01";
            Users().AddChild(
                std::make_shared<ChildModel>(*Finish(QvApi::TeacherSwitchChild(aiko, 1201)).data));
        } else {
            LogIn();
        }
        Finish(Users().SyncUserWithServer());
        EXPECT_EQ(WithLogoutWarning("Log out?"), "Log out?") << isTeacher;
        GoOffline(true);
        Finish(Users().SetLessonComplete(30));
        EXPECT_EQ(WithLogoutWarning("Log out?"),
                  "Log out?\n\n" + TextOf(DialogText::LogOutWithUnsharedProgress))
            << isTeacher;
        GoOffline(false);
        Users().Logout();
    }
}

TEST_F(GrownupZoneTest, OneRefusedSyncIsNoEndOfALogin) {
    LogIn();
    Resources::SetSecondFolder("content"); // the words
    server.Control("misbehave", R"({"call":"open-app-sync","errors":["unknown"],"times":1})");
    EXPECT_EQ(Finish(Requests::SaveChildProfile(Mila, {.name = "Milena"})).message,
              GrownupZoneDialogHelper::NoAnswer());
    EXPECT_TRUE(Finish(Requests::SaveChildProfile(Mila, {.name = "Milena"})).isDone);
}

TEST_F(GrownupZoneTest, WhoeverAsksForSomethingAfterTheLoginHasEndedIsToldSo) {
    Resources::SetSecondFolder("content"); // its words
    const std::pair<const char*, Request> cases[] = {
        {"edit-grownup", [] { return Requests::SaveGrownupProfile({.email = "nora@family.example"}); }},
        {"update-child", [] { return Requests::SaveChildProfile(Mila, {.name = "Jonny"}); }},
        {"use-class-code", [] { return Requests::JoinClass(Mila, "HERO-NS01"); }},
        {"archive-child", [] { return Requests::DeleteChild(Mila); }},
        {"contact-support", [] { return Requests::ContactSupport({"Robin", "r", "Other", "Hello"}); }},
    };
    for (auto& [call, request] : cases) {
        server.Control("behave");
        LogIn();
        for (const char* refused : {call, "open-app-sync", "grownup/login"})
            server.Control("misbehave",
                           fmt::format(R"({{"call":"{}","errors":["invalidGrownupCredentials"]}})", refused));
        const std::string email = std::exchange(Users().Grownup().emailAddr, "");
        EXPECT_EQ(Finish(request()).message, TextOf(DialogText::LoginIsOver))
            << call << ": without an address, the family stays";
        Users().Grownup().emailAddr = email;
        const auto asked = request();
        while (!asked.IsOver()) Frames(1);
        EXPECT_TRUE(asked.IsCancelled()) << call;
        EXPECT_TRUE(std::exchange(HandOver().ShouldLogInAgain, false)) << call;
    }
}

TEST_F(GrownupZoneTest, WhoeverChangesAChildThatAnotherDeviceHasDeletedIsToldSo) {
    LogIn();
    const auto tom = Finish(AccountChanges::AddChild({.childsGuid = "tom", .name = "Tom", .age = "4"}));
    ASSERT_TRUE(tom.data);
    Finish(QvApi::ArchiveChild(Jonas));
    EXPECT_EQ(Finish(Requests::SaveChildProfile(Jonas, {.name = "Jon"})).message,
              "Jonas’s profile has been deleted.");
    Finish(QvApi::ArchiveChild("tom"));
    EXPECT_EQ(Finish(Requests::JoinClass("tom", "HERO-NS01")).message, "Tom’s profile has been deleted.");
    const auto last = Finish(Requests::DeleteChild(Mila));
    EXPECT_EQ(last.message, "Mila is the only child left here, so this profile stays.");
}

TEST_F(GrownupZoneTest, AnAnswerThatComesAfterALogoutChangesNobodyElse) {
    LogIn();
    server.Control("misbehave", R"({"call":"edit-grownup","delay":500})");
    auto request = Requests::AddEmail("nora@family.example", AddEmailEntryPoint::GrownupZoneCard);
    EXPECT_TRUE(AccountChanges::AreUnderWay());
    Users().Logout();
    EXPECT_FALSE(AccountChanges::AreUnderWay()) << "the next family has begun nothing";
    EXPECT_TRUE(Finish(request).isDone);
    EXPECT_EQ(Users().Grownup().emailAddr, "");
}

TEST_F(GrownupZoneTest, AClassBringsItsTeacher) {
    LogIn();
    const auto refused = Finish(Requests::JoinClass(Mila, "NONE-0000"));
    EXPECT_TRUE(refused.isRefused);
    EXPECT_EQ(refused.message, "There is no class with this code. Please check it and try again.");

    server.Control("misbehave", R"({"call":"use-class-code","body":{},"times":1})");
    EXPECT_EQ(Finish(Requests::JoinClass(Mila, "HERO-NS01")).message,
              "Unable to join class. Please try again.");
    server.Control("misbehave", R"({"call":"open-app-sync","status":503,"times":1})");
    EXPECT_EQ(Finish(Requests::JoinClass(Mila, "HERO-NS01")).message, "Joined Mx. Larsen’s class!");
    EXPECT_EQ(Child(Mila).teacherName, "Mx. Larsen");
    EXPECT_EQ(Finish(Requests::JoinClass(Jonas, "HERO-NS01")).message.find("Somebody has used this code"),
              0u);
    EXPECT_EQ(Finish(Requests::JoinClass(Mila, "heroNS01")).message, "Joined Mx. Larsen’s class!")
        << "it was her";

    server.Control("misbehave", R"({"call":"check-class-code","body":{"status":"success","data":{}}})");
    EXPECT_EQ(Finish(Requests::JoinClass(Jonas, "OTTE-RS01")).message, "Joined the class!")
        << "nobody says whose it is";
}
