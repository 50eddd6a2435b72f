#include "app/engagement/AnalyticsLocations.h"
#include "app/grownups/GrownupZoneForms.h"
#include "app/grownups/GrownupZoneRequests.h"
#include "app/grownups/WhatsNextContentProvider.h"
#include "app/grownups/WhatsNextView.h"
#include "engine/draw/Markup.h"
#include "tests/app/user/FamilyTest.h"

using Requests = GrownupZoneRequests;

class GrownupZoneTest : public FamilyTest {};

TEST_F(GrownupZoneTest, ACodeGetsItsHyphenWhileItIsTyped) {
    constexpr struct {
        const char *before, *now, *shown;
    } cases[] = {
        {"abc", "abcd", "abcd-"},
        {"abcd-", "abcd-e", "abcd-e"},
        {"abcd-e", "abcd-", "abcd"},
        {"abcd", "abcde", "abcd-e"},
        {"abcd-", "abcd", "abc"},
        {"abcd-efg", "abcdefg", "abce-fg"}, // the hyphen was deleted
        {"a", "a-b", "ab"},
        {"", " AB12 CD34 XY", "AB12-CD34"},
        {"abcd-efgh", "abcd-efghi", "abcd-efgh"},
        {"OTTE-RS01", "HERONS01", "HERO-NS01"}, // another code was pasted over it
        {"ab", "aßb", "ab"},
    };
    for (auto& [before, now, shown] : cases)
        EXPECT_EQ(JoinCodeEntryView::Format(before, now), shown) << before << " > " << now;
}

TEST_F(GrownupZoneTest, ALongTextIsCutAtASpaceAndStaysBold) {
    const std::string words = "Mila reads <b>";
    const std::string many(118, 'a');
    EXPECT_FALSE(WhatsNextView::NeedsTruncation(words + many + "</b>é")) << "130 visible characters fit";
    EXPECT_TRUE(WhatsNextView::NeedsTruncation(words + many + "</b>éé"));
    EXPECT_EQ(WhatsNextView::TruncateText(words + "a " + many + "</b> and more"), "Mila reads <b>a</b>...");
    EXPECT_EQ(WhatsNextView::TruncateText(std::string(200, 'x')), std::string(130, 'x') + "...");
    EXPECT_EQ(WhatsNextView::TruncateText(Literal("<b>") + " " + many + many), Literal("<b>") + "...");
}

TEST_F(GrownupZoneTest, WhatComesNextIsShownForEachLesson) {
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

TEST_F(GrownupZoneTest, WhatTheServerHasAcceptedIsKeptOnTheDevice) {
    LogIn();
    Resources::SetSecondFolder("content"); // has the text of the network dialog
    ChildModel jon = Child(Jonas);
    jon.childsName = "Jon";
    jon.avatarNumber = 3;
    EXPECT_TRUE(Finish(Requests::SaveGrownupProfile({"Nora", "nora@family.example", "Mom"})).isDone);
    EXPECT_TRUE(Finish(Requests::SaveChildProfile(jon)).isDone);

    SetOffline(true);
    jon.childsName = "Joe";
    EXPECT_EQ(Finish(Requests::SaveGrownupProfile({"Lou", "lou@family.example", "Dad"})).message,
              "No network connection. Please try again.");
    EXPECT_FALSE(Finish(Requests::SaveChildProfile(jon)).isDone);
    StartOn("tablet");
    EXPECT_EQ(Stored().grownupName + Stored().emailAddr + Stored().grownupRelation,
              "Noranora@family.exampleMom");
    EXPECT_EQ(Users().Grownup().emailStatus, "unknown") << "nobody has written to the new address yet";
    EXPECT_EQ(Child(Jonas).childsName, "Jon");
    EXPECT_EQ(Child(Jonas).avatarNumber, 3);
}

using Request = std::function<Task<GrownupZoneAnswer>()>;

TEST_F(GrownupZoneTest, WhateverHasFailedCanBeTriedAgain) {
    LogIn();
    Resources::SetSecondFolder("content"); // has the text of the network dialog
    const std::pair<const char*, Request> cases[] = {
        {"edit-grownup", [] { return Requests::SaveGrownupProfile({"Nora", "nora@family.example", "Mom"}); }},
        {"update-child", [] { return Requests::SaveChildProfile(Child(Jonas)); }},
        {"use-class-code", [] { return Requests::JoinClass(Jonas, "HERO-NS01"); }},
        {"archive-child", [] { return Requests::DeleteChild(Mila); }},
    };
    for (auto& [call, request] : cases) {
        server.Control("misbehave", fmt::format(R"({{"call":"{}","status":503,"times":1}})", call));
        EXPECT_FALSE(Finish(request()).isDone) << call;
        server.Control("misbehave", fmt::format(R"({{"call":"{}","cut":true,"times":1}})", call));
        EXPECT_TRUE(Finish(request()).isDone || Finish(request()).isDone) << call;
    }
    ASSERT_EQ(Stored().children.size(), 1u);
    EXPECT_EQ(Stored().children[0]->teacherName, "Mx. Larsen");
}

TEST_F(GrownupZoneTest, AnAnswerThatComesAfterALogoutChangesNobodyElse) {
    LogIn();
    server.Control("misbehave", R"({"call":"edit-grownup","delay":500})");
    auto request = Requests::AddEmail("nora@family.example", AddEmailEntryPoint::GrownupZoneCard);
    Users().Logout();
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
    EXPECT_EQ(Finish(Requests::JoinClass(Mila, "HERO-NS01")).message, "Joined Mx. Larsen’s class!");
    EXPECT_EQ(Child(Mila).teacherName, "Mx. Larsen");
    server.Control("misbehave", R"({"call":"check-class-code","body":{"status":"success","data":{}}})");
    EXPECT_EQ(Finish(Requests::JoinClass(Jonas, "OTTE-RS01")).message, "Joined the class!")
        << "the server hasn't sent the teacher's name";
}
