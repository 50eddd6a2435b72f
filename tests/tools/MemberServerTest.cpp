#include "tools/member_server/MemberServer.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <future>
#include <gtest/gtest.h>
#include <httplib.h>
#include <nlohmann/json.hpp>
#include <sstream>
#include <thread>
#include <utility>

using json = nlohmann::ordered_json;

namespace {

const std::string milasId = "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a01";

// The full list of members for some requests, in order, including those that tests don't need.
const std::map<std::string, std::vector<const char*>> allMembers{
    {"grownup/signup",
     {"avatarNumber", "childsAge", "childsGender", "childsName", "cohortId", "deviceType", "timeZone",
      "utcOffset", "childsReadinessResponses", "deviceId", "childsGuid", "forceParent", "grownupGuid",
      "grownupName", "grownupAge", "grownupRelation", "childsClassCode"}},
    {"grownup/add-child",
     {"avatarNumber", "childsAge", "childsGender", "childsName", "childsGuid", "childsClassCode"}},
    {"grownup/lesson-complete",
     {"childsGuid", "currentLessonIndex", "currentTaskIndex", "placementLessonIndex", "curriculumVersion",
      "unlockedGrownupGuides", "completedGrownupGuides", "lastLessonCompletedStamp"}},
    {"grownup/open-app-sync", {"childsGuid"}},
    {"teacher/switch-child", {"childsGuid", "userId"}},
};

struct MemberServerTest : testing::Test {
    MemberServerTest() { Restart(); }
    ~MemberServerTest() override { std::filesystem::remove_all(folder); }

    void Restart() {
        server.reset();
        MemberServer::Options options;
        options.data = folder / "members.json";
        options.log = &log;
        options.content = folder / "content";
        server = std::make_unique<MemberServer>(options);
    }
    httplib::Result Send(const std::string& path, const json& body,
                         const httplib::Headers& headers = {}) const {
        return httplib::Client("127.0.0.1", server->Port())
            .Post("/" + path, headers, body.dump(), "application/json");
    }
    json Call(const std::string& path, const json& body, const httplib::Headers& headers = {}) const {
        json whole = json::object();
        if (const auto names = allMembers.find(path); names != allMembers.end())
            for (const char* name : names->second) whole[name] = nullptr;
        whole.update(body.is_null() ? json::object() : body);
        const auto result = Send("api/v4/" + path, whole, headers);
        return result ? json::parse(result->body) : json("no reply");
    }
    json LogIn(const std::string& device) const {
        return Call("grownup/login",
                    {{"email", "Robin@Family.example"}, {"deviceId", device}, {"grownupGuid", "g"}});
    }
    httplib::Headers OpenLinkOn(const std::string& device) const {
        EXPECT_EQ(LogIn(device)["errors"][0]["type"], "unvalidatedDevice");
        const std::string text = json::parse(server->Control("mails")).back()["text"];
        EXPECT_NE(log.str().find(text), std::string::npos);
        const std::string link = text.substr(text.find("http://"));
        EXPECT_EQ(link.find(server->Url()), 0u);
        EXPECT_TRUE(
            httplib::Client("127.0.0.1", server->Port()).Get("/" + link.substr(server->Url().size())));
        return {{"qv-device-id", device}, {"qv-grownup-id", "1001"}, {"qv-curriculum-version", "6"}};
    }
    json Mila(const httplib::Headers& headers) const {
        return Call("grownup/open-app-sync", {{"childsGuid", ""}}, headers)["data"]["children"][0];
    }

    std::filesystem::path folder = std::filesystem::temp_directory_path() /
                                   ("members" + std::to_string(getpid()) +
                                    testing::UnitTest::GetInstance()->current_test_info()->name());
    std::ostringstream log;
    std::unique_ptr<MemberServer> server;
};

TEST_F(MemberServerTest, FamilyLogsInByLinkOnTwoDevicesAndStaysLoggedIn) {
    const httplib::Headers tablet = OpenLinkOn("tablet");
    const json sync = {{"childsGuid", ""}};
    EXPECT_EQ(Call("grownup/open-app-sync", sync, tablet)["status"], "success");
    const httplib::Headers stranger{{"qv-device-id", "phone"}, {"qv-grownup-id", "1001"}};
    EXPECT_EQ(Call("grownup/open-app-sync", sync, stranger)["errors"][0]["type"],
              "invalidGrownupCredentials");
    OpenLinkOn("phone");

    Restart();
    const json login = LogIn("phone")["data"];
    EXPECT_EQ(login["children"].size(), 2u);
    const std::string hash = login["loginHash"];
    EXPECT_EQ(Call("grownup/login", {{"loginHash", hash}, {"deviceId", "new phone"}})["data"]["grownupId"],
              1001);
    EXPECT_EQ(Call("grownup/login", {{"loginHash", "guessed"}, {"deviceId", "x"}})["status"], "error");
    for (const std::string& told : {log.str(), server->Control("calls"), server->Control("data")})
        for (const std::string& secret : {hash, std::string("tablet"), std::string("phone")})
            EXPECT_EQ(told.find(secret), std::string::npos) << "with a device's id anybody could log in";
}

TEST_F(MemberServerTest, RefusesARequestWithOtherMembersOrInAnotherOrder) {
    const httplib::Headers device = OpenLinkOn("tablet");
    const std::string profile = R"({"grownupId": 1001, "grownupGuid": "g", "emailAddr": null)";
    const struct {
        const char* path;
        std::string body;
        int status;
    } cases[] = {
        {"grownup/edit-grownup", profile + "}", 200},
        {"grownup/edit-grownup", profile + R"(, "grownupRelation": "parent"})", 200},
        {"grownup/edit-grownup", profile + R"(, "grownupRelation": "parent", "grownupName": "Lou"})", 400},
        {"grownup/edit-grownup", profile + R"(, "pin": "1"})", 400},
        {"grownup/login", R"({"email": "kim@school.example", "pin": "1"})", 400},
        {"grownup/check-class-code", R"({"childsClassCode": "OTTERS01", "childsGuid": ""})", 400},
        {"grownup/check-class-code", "", 400},
        {"grownup/children", "{}", 404},
    };
    int refused = 0;
    for (auto& [path, body, status] : cases) {
        const auto reply = httplib::Client("127.0.0.1", server->Port())
                               .Post("/api/v4/" + std::string(path), device, body, "application/json");
        EXPECT_EQ(reply->status, status) << path << body;
        refused += status >= 400;
        EXPECT_EQ(std::ranges::count(server->NotUnderstood(), '\n'), refused) << path << body;
    }
}

TEST_F(MemberServerTest, SignsUpAFamilyThatJoinsAClass) {
    json form{{"childsName", "Ada"},
              {"childsAge", "5"},
              {"childsGender", "female"},
              {"childsGuid", "new-guid"},
              {"deviceId", "tablet"},
              {"grownupName", "Lou"},
              {"childsClassCode", "otte-RS 02"},
              {"childsReadinessResponses", nullptr},
              {"forceParent", false}};
    const std::pair<const char*, const char*> refused[] = {
        {"robin@family.example", "grownupExists"}, {"kim@school.example", "hasTeacher"}, {"lou", "email"}};
    for (const auto& [email, type] : refused) {
        form["email"] = email;
        EXPECT_EQ(Call("grownup/signup", form)["errors"][0]["type"], type);
    }
    form.erase("email");
    form["noEmail"] = true;
    const json account = Call("grownup/signup", form, {{"qv-curriculum-version", "6"}})["data"];
    ASSERT_TRUE(account.contains("loginHash"));
    EXPECT_FALSE(account.contains("email"));
    EXPECT_EQ(account["children"][0]["currentLessonIndex"], 3); // where the class left off
    EXPECT_EQ(account["children"][0]["lastLessonCompletedStamp"], 1700000000);
    EXPECT_EQ(account["children"][0]["userId"], 1202);
    EXPECT_EQ(account["children"][0]["teacherName"], "Mx. Larsen");

    const httplib::Headers family{{"qv-device-id", "tablet"},
                                  {"qv-grownup-id", std::to_string(account["grownupId"].get<int>())}};
    EXPECT_EQ(Call("grownup/check-class-code", {{"childsClassCode", "OTTERS02"}})["errors"][0]["type"],
              "doesNotExist");
    json sibling{{"childsName", "Lin"}, {"childsGuid", "other-guid"}, {"childsClassCode", "OTTERS02"}};
    EXPECT_EQ(Call("grownup/add-child", sibling, family)["errors"][0]["type"], "doesNotExist")
        << "one code for two children";
    EXPECT_EQ(Call("grownup/use-class-code", {{"childsGuid", "new-guid"}, {"childsClassCode", "OTTERS01"}},
                   family)["errors"][0]["type"],
              "doesNotExist")
        << "Aiko would be gone";
    sibling["childsName"] = "";
    sibling["childsClassCode"] = "HERONS01"; // still belongs to Noor
    EXPECT_EQ(Call("grownup/add-child", sibling, family)["errors"][0]["type"], "childsName");

    EXPECT_EQ(
        Call("teacher/login", {{"email", "kim@school.example"}, {"pin", "111111"}})["errors"][0]["type"],
        "invalidPin");
    EXPECT_EQ(
        Call("teacher/login", {{"email", "kim@school.example"}, {"pin", "246810"}})["data"]["teacherId"],
        1003);
    const httplib::Headers teacher{{"qv-teacher-id", "1003"}, {"qv-pin", "246810"}};
    std::string names;
    const json pupils = Call("teacher/children", {}, teacher)["data"]["children"];
    for (const json& pupil : pupils) names += pupil["childsName"];
    EXPECT_EQ(names, "AdaAikoNoor");
    EXPECT_EQ(Call("teacher/switch-child", {{"childsGuid", "new-guid"}}, teacher)["data"]["childsName"],
              "Ada");
    EXPECT_EQ(Call("teacher/switch-child", {{"childsGuid", milasId}}, teacher)["status"], "error");
    EXPECT_EQ(log.str().find("246810"), std::string::npos);
}

TEST_F(MemberServerTest, AFamilyHasNoPartInClasses) {
    const httplib::Headers family = OpenLinkOn("tablet");
    EXPECT_EQ(Call("teacher/children", {}, family)["status"], "error");
    for (const char* call : {"teacher/open-app-sync", "teacher/switch-child"})
        EXPECT_EQ(Call(call, {{"childsGuid", milasId}}, family)["status"], "error") << call;
}

TEST_F(MemberServerTest, OlderCallsAnswerWithHttpStatus) {
    OpenLinkOn("tablet");
    json edit{{"grownupGuid", "g"},      {"grownupId", 1001},    {"childsId", milasId},
              {"childsGender", nullptr}, {"childsAge", nullptr}, {"childsName", "Milla"},
              {"avatarNumber", 3},       {"deviceId", "tablet"}};
    EXPECT_EQ(Send("api/v3/update-child", edit)->status, 200);
    edit["childsId"] = "other";
    EXPECT_NE(Send("api/v3/update-child", edit)->body.find("Invalid child guid"), std::string::npos);
    const json taken{
        {"grownupId", 1001}, {"grownupGuid", "g"}, {"emailAddr", "sam@web.example"}, {"deviceId", "tablet"}};
    EXPECT_NE(Send("api/v3/change-email", taken)->body.find("already exists"), std::string::npos);
    const auto refused =
        Send("api/v3/reset-child",
             {{"grownupId", 1001}, {"grownupGuid", "g"}, {"childsId", milasId}, {"deviceId", "stranger"}});
    EXPECT_EQ(refused->status, 400);
    EXPECT_EQ(json::parse(refused->body)["errors"][0][0], "grownupGuid");
}

TEST_F(MemberServerTest, KeepsTheLastValueOfASetting) {
    const httplib::Headers device = OpenLinkOn("tablet");
    for (const json& value : {json{{"Vavoro", {1, 2}}}, json{{"Vavoro", {3}}}}) {
        const json reply =
            Call("grownup/set-child-setting",
                 {{"childsGuid", milasId}, {"name", "completedGameLevels"}, {"value", value}}, device);
        const json settings = reply["data"]["children"][0]["settings"];
        ASSERT_EQ(settings.size(), 1u);
        EXPECT_EQ(settings[0]["value"], value);
        EXPECT_GT(settings[0]["stamp"], 1700000000);
    }
}

TEST_F(MemberServerTest, KeepsEachEventOnceInOrder) {
    for (const char* id : {"a", "b", "a"})
        EXPECT_EQ(Call("analytics", {{"event_id", id}})["status"], "success");
    Restart();
    for (const char* id : {"b", "c"}) EXPECT_EQ(Call("analytics", {{"event_id", id}})["status"], "success");
    EXPECT_EQ(server->Control("events"), R"([{"event_id":"a"},{"event_id":"b"},{"event_id":"c"}])");
}

TEST_F(MemberServerTest, MisbehavesAsTold) {
    const auto tell = [&](const char* how) {
        EXPECT_EQ(Send("control/misbehave", json::parse(how))->status, 200);
    };
    const json event{{"event_id", "a"}};

    tell(R"({"call": "analytics", "times": 2, "status": 503})");
    EXPECT_EQ(Send("api/v4/analytics", event)->status, 503);
    EXPECT_EQ(LogIn("tablet")["errors"][0]["type"], "unvalidatedDevice") << "another call";
    EXPECT_EQ(Send("api/v4/analytics", event)->status, 503);
    EXPECT_EQ(server->Control("events"), "[]");

    tell(R"({"call": "analytics", "times": 1, "cut": true})");
    EXPECT_FALSE(Send("api/v4/analytics", event));
    EXPECT_EQ(json::parse(server->Control("events")).size(), 1u) << "only the reply is lost";

    tell(R"({"call": "grownup/login", "times": 1, "errors": ["noAccount"]})");
    EXPECT_EQ(LogIn("tablet")["errors"][0]["type"], "noAccount");
    tell(R"({"times": 1, "body": "<html>"})");
    EXPECT_EQ(Send("api/v4/analytics", event)->body, "<html>");

    tell(R"({"delay": 1000000})");
    auto late = std::async(std::launch::async, [&] { return Call("analytics", {{"event_id", "late"}}); });
    while (server->Control("events").find("late") == std::string::npos) std::this_thread::yield();
    EXPECT_EQ(late.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    server->Control("behave");
    EXPECT_EQ(late.get()["status"], "success");
}

TEST_F(MemberServerTest, AFamilyFindsTheSheetsThatItsChildCanRead) {
    create_directories(folder / "content/Printables");
    for (const std::string sheet :
         {"Rhyme Cards 7", "Rhyme Cards 17", "Rhyme Cards 27", "Sound Bingo 7", "Dragon Tower 43"})
        std::ofstream(folder / "content/Printables" / (sheet + ".pdf")) << "%PDF";
    OpenLinkOn("tablet");
    httplib::Client browser("127.0.0.1", server->Port());
    const auto page = browser.Get("/v4/member/tablet/1001/" + milasId + "?utm_medium=app");
    ASSERT_TRUE(page && page->status == 200);
    for (const char* text : {"for Mila", "Rhyme Cards 7.pdf", "Sound Bingo 7.pdf", "Comes with lesson 17",
                             "Comes with lesson 43"})
        EXPECT_NE(page->body.find(text), std::string::npos) << text;
    for (const char* sheet : {"Rhyme Cards 17.pdf", "Dragon Tower 43.pdf"})
        EXPECT_EQ(page->body.find(sheet), std::string::npos) << sheet << ", and Mila has done 12 lessons";
    EXPECT_EQ(browser.Get("/content/Printables/Rhyme%20Cards%207.pdf")->body, "%PDF");

    EXPECT_EQ(browser.Get("/v4/member/phone/1001/" + milasId)->status, 403)
        << "a device that is not logged in";
    EXPECT_EQ(browser.Get("/content/Printables/..%2F..%2Fmembers.json")->status, 404);
    EXPECT_EQ(log.str().find("/tablet/"), std::string::npos) << "the address is as good as a login";
}

// If the answer to a request is lost, the server recognizes the repeated request.
TEST_F(MemberServerTest, ARepeatedRequestMakesNoSecondAccountOrChild) {
    json family{{"email", "new@family.example"},
                {"deviceId", "tablet"},
                {"grownupGuid", "g1"},
                {"childsGuid", "c1"},
                {"childsName", "Ida"}};
    const json first = Call("grownup/signup", family)["data"];
    family["email"] = "right@family.example";
    const json second = Call("grownup/signup", family)["data"];
    EXPECT_EQ(second["grownupId"], first["grownupId"]);
    EXPECT_EQ(second["email"], "right@family.example");
    EXPECT_EQ(second["children"].size(), 1);

    const httplib::Headers headers{{"qv-device-id", "tablet"},
                                   {"qv-grownup-id", std::to_string(first["grownupId"].get<int>())}};
    for (int i = 0; i < 2; ++i)
        Call("grownup/add-child", {{"childsGuid", "c2"}, {"childsName", "Bo"}}, headers);
    EXPECT_EQ(Call("grownup/open-app-sync", json::object(), headers)["data"]["children"].size(), 2);

    // Both children play on another device before the first device tries again.
    httplib::Headers phone = headers;
    Call("grownup/login", {{"loginHash", first["loginHash"]}, {"deviceId", "phone"}});
    phone.erase("qv-device-id");
    phone.emplace("qv-device-id", "phone");
    for (const char* child : {"c1", "c2"})
        Call("grownup/lesson-complete", {{"childsGuid", child}, {"currentLessonIndex", 7}}, phone);
    Call("grownup/signup", family);
    Call("grownup/add-child", {{"childsGuid", "c2"}, {"childsName", "Bob"}}, headers);
    const json children = Call("grownup/open-app-sync", json::object(), phone)["data"]["children"];
    ASSERT_EQ(children.size(), 2u) << "the other device is still logged in";
    for (const json& child : children) EXPECT_EQ(child["currentLessonIndex"], 7) << child["childsName"];
    EXPECT_EQ(children[1]["childsName"], "Bob") << "the name has been corrected";

    family["deviceId"] = "a stranger's";
    EXPECT_EQ(Call("grownup/signup", family)["errors"][0]["type"], "grownupExists");
}

TEST_F(MemberServerTest, ARefusedChildTakesNoPlaceInAClass) {
    const httplib::Headers family = OpenLinkOn("tablet");
    json child{{"childsGuid", "c1"}, {"childsName", ""}, {"childsClassCode", "OTTERS01"}};
    EXPECT_EQ(Call("grownup/add-child", child, family)["errors"][0]["type"], "childsName");
    child["childsName"] = "Ida";
    EXPECT_EQ(Call("grownup/add-child", child, family)["data"]["teacherName"], "Mx. Larsen");
}

} // namespace
