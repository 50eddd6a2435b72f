#include "app/base/Masked.h"
#include "app/user/QvApiManager.h"
#include "tests/app/user/FamilyTest.h"

using testing::HasSubstr;
using testing::Not;
using QvApiTest = FamilyTest;

TEST_F(QvApiTest, ReadsEveryEnvelope) {
    const struct {
        const char* body;
        ResponseStatus status;
        const char* errors;
    } cases[] = {
        {R"({"status": "success"})", ResponseStatus::Success, "Errors list doesn't exist"},
        {R"({"status": "Success", "errors": null, "data": null})", ResponseStatus::Success,
         "Errors list doesn't exist"},
        {R"({"status": "success", "errors": []})", ResponseStatus::Success, "No errors"},
        {R"({"status": "SUCCESS"})", ResponseStatus::Unknown, "Errors list doesn't exist"},
        {R"({"status": "error", "errors": [{"type": "invalidPin", "message": "No."}, {"type": "odd"}]})",
         ResponseStatus::Error, "InvalidPin, Unknown"},
    };
    for (auto& one : cases) {
        server.Control("misbehave", fmt::format(R"({{"times": 1, "body": {}}})", one.body));
        const auto reply = Finish(QvApi::TeacherEmailExists("kim@school.example"));
        EXPECT_EQ(reply.status, one.status) << one.body;
        EXPECT_EQ(reply.ListAllErrorTypes(), one.errors) << one.body;
        EXPECT_FALSE(reply.data) << one.body;
    }
}

TEST_F(QvApiTest, ALoginWithoutAnAccountHasFailed) {
    for (const char* data : {"null", "{}", R"({"email": "robin@family.example", "children": [{}]})"}) {
        server.Control("misbehave",
                       fmt::format(R"({{"times": 3, "body": {{"status": "success", "data": {}}}}})", data));
        EXPECT_EQ(Finish(QvApi::GrownupLogin("robin@family.example")).status, ResponseStatus::Unknown);
        EXPECT_EQ(Finish(QvApi::FtueSignup({})).status, ResponseStatus::Unknown);
        EXPECT_EQ(Finish(QvApi::TeacherLogin("kim@school.example", "1")).status, ResponseStatus::Unknown);
    }
}

TEST_F(QvApiTest, ATeacherIsKnownByIdAndPin) {
    secrets.insert("246810");
    const auto wrong = Finish(QvApi::TeacherLogin("kim@school.example", "1"));
    EXPECT_EQ(wrong.GetErrorMessage(ResponseError::InvalidPin), "Incorrect PIN. Try again.");
    LogInTeacher();
    EXPECT_EQ(Finish(QvApi::TeacherAdminGetChildren()).data->children.size(), 3u);
    EXPECT_THAT(server.Control("calls"), HasSubstr("qv-teacher-id"));
    EXPECT_THAT(server.Control("calls"), Not(HasSubstr("qv-grownup-id")));

    StartOn("tablet");
    EXPECT_TRUE(Users().Grownup().pin == "246810"); // EXPECT_EQ would print the PIN
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success);
}

TEST_F(QvApiTest, ANewFamilySignsUpWithoutAnAddress) {
    SimulatedDevice::I().timeZone = "Europe/Berlin";
    const auto signup =
        Finish(QvApi::FtueSignup({.avatarNumber = 4,
                                  .childsAge = "5",
                                  .childsGender = "female",
                                  .childsName = "<b>$1 Ada",
                                  .childsReadinessResponses = {{"LikesHavingBooksRead", true}},
                                  .grownupName = "Lin",
                                  .noEmail = true}));
    ASSERT_TRUE(signup.Successful()) << signup.ListAllErrorTypes();
    secrets.insert(signup.data->loginHash);
    Users().LoginNewGrownup(*signup.data);
    EXPECT_TRUE(Users().Grownup().IsDeviceAccount());
    EXPECT_EQ(Finish(Users().SyncUserWithServer()), ResponseStatus::Success);
    EXPECT_EQ(Users().CurrentChild()->childsName, "<b>$1 Ada");
    EXPECT_THAT(server.Control("calls"), HasSubstr(R"("timeZone":"CEST","utcOffset":"01:00:00")"));
    EXPECT_THAT(server.Control("calls"), HasSubstr(R"("childsClassCode":null,"noEmail":true)"));
}

TEST_F(QvApiTest, GuidesAreKeptWithoutTheChildsProgress) {
    LogIn();
    EXPECT_TRUE(Finish(QvApi::UpdateGrownupGuideProgress(Mila, 7, 3)).Successful());
    LogIn();
    EXPECT_EQ(Users().Grownup().UnlockedGrownupGuidesMask(), 7);
    EXPECT_EQ(Users().Grownup().CompletedGrownupGuidesMask(), 3);
    EXPECT_EQ(Place(Child(Mila)), std::pair(12, 2));
}

// As in a release build, which reports errors.
TEST_F(QvApiTest, ReportsTellNobodyHowToLogInOrWhoTheFamilyIs) {
    Device::isDevelopmentBuild = false;
    secrets = {"hash of a login", "135790",   "id of the device", "Mila",  "kim@school",
               "robin@family",    "OTTERS01", "She reads",        "Larsen"};
    SimulatedDevice::I().id = "id of the device";
    const char* bodies[] = {
        R"("{\"loginHash\": \"hash of a login\", \"pin\":135790")",
        R"("{\"data\": \"{\\\"loginHash\\\":\\\"hash of a login")",
        R"({"data": {"loginHash": "hash of a login", "pin": "135790", "grownupId": "wrong"}})",
        R"({"data": {"email": "robin@family.example", "children": [{"childsName": "Mila", "userId": "wrong"}]}})",
        R"({"data": {"join_code": "OTTERS01", "teacher": {"last_name": "Larsen", "teacher_id": {}}}})",
    };
    for (const char* body : bodies)
        for (int status : {200, 500}) {
            server.Control("misbehave",
                           fmt::format(R"({{"times": 4, "status": {}, "body": {}}})", status, body));
            Finish(QvApi::GrownupLoginByHash("hash of a login"));
            Finish(QvApi::CheckClassCode("OTTERS01"));
            Finish(QvApi::ContactSupport("Robin", "robin@family.example", "Other", "She reads \"A fox\""));
            Finish(QvApi::TeacherLogin("kim@school.example", "135790"));
        }
    Device::isDevelopmentBuild = true;
    EXPECT_THAT(testing::PrintToString(log), HasSubstr("***"));
    EXPECT_THAT(testing::PrintToString(log), HasSubstr("API Connection Error"));
    EXPECT_THAT(testing::PrintToString(log), HasSubstr("API Json Parsing Error"));
}

TEST_F(QvApiTest, AMaskHidesAllOfAValueAndNoMore) {
    const std::string secret = R"(Anna, "Mia" {Maria}\)";
    std::string json = ToJson(std::map<std::string, std::string>{{"childsName", secret}, {"next", "stays"}});
    for (int depth = 0; depth < 3; ++depth) {
        const std::string masked = Masked(json);
        for (const char* part : {"Anna", "Mia", "Maria"}) EXPECT_THAT(masked, Not(HasSubstr(part)));
        EXPECT_THAT(masked, HasSubstr("stays"));
        json = ToJson(std::map<std::string, std::string>{{"body", json}});
    }
    EXPECT_EQ(Masked(R"({"pin":135790,"name":"","age": null})"), R"({"pin":***,"name":"***","age": ***})");
}

TEST_F(QvApiTest, OlderCallsGoByTheHttpStatus) {
    LogIn();
    const std::pair<const char*, QvResponseStatus> cases[] = {
        {R"({"cut": true})", QvResponseStatus::ConnectionOrServerError},
        {R"({"status": 204, "body": ""})", QvResponseStatus::Success},
        {R"({"body": "OK"})", QvResponseStatus::Success},
        {R"({"status": 302, "body": ""})", QvResponseStatus::ConnectionOrServerError},
        {R"({"status": 503, "body": ""})", QvResponseStatus::ConnectionOrServerError},
        {R"({"status": 400, "body": "Sorry"})", QvResponseStatus::UnknownClientError},
        {R"({"status": 400, "body": "{\"errors\":[[\"emailAddr\""})", QvResponseStatus::UnknownClientError},
        {R"({"status": 422, "body": {"errors": [["emailAddr", "It is odd"]]}})",
         QvResponseStatus::DataValidationError},
        {R"({"status": 409, "body": {"errors": [["emailAddr", "It already exists"]]}})",
         QvResponseStatus::DuplicateSignup},
        {R"({"status": 409, "body": {"errors": [["a", "already exists"], ["b", "does not match grownupId"]]}})",
         QvResponseStatus::InvalidGrownupCredentials},
    };
    for (auto& [fault, status] : cases) {
        server.Control("misbehave", fault);
        EXPECT_EQ(Finish(QvApiManager::ChangeEmail("new@family.example")).Status, status) << fault;
        server.Control("behave");
    }
    EXPECT_EQ(Finish(QvApiManager::ChangeEmail("new@family.example")).Status, QvResponseStatus::Success);
    EXPECT_EQ(Finish(QvApiManager::ResetChild(Jonas)).Status, QvResponseStatus::Success);
    ChildModel child = Child(Mila);
    child.childsName = "Milena";
    EXPECT_EQ(Finish(QvApiManager::UpdateChild(child)).Status, QvResponseStatus::Success);
    Finish(Users().SyncUserWithServer());
    EXPECT_EQ(Child(Mila).childsName, "Milena");
    child.childsId = "unknown";
    const auto refused = Finish(QvApiManager::UpdateChild(child));
    EXPECT_EQ(refused.Status, QvResponseStatus::InvalidChildId);
    EXPECT_THAT(refused.Errors.GetAllErrorMessages(), testing::ElementsAre("Invalid child guid"));
    EXPECT_EQ(refused.Errors.GetErrorText("doesNotExist"), "Invalid child guid");
    EXPECT_EQ(refused.ToString(), "InvalidChildId\ndoesNotExist\nInvalid child guid\n");
}

TEST_F(QvApiTest, LessonNumbersMoveOnForEachLessonPutInBetween) {
    const std::pair<int, int> cases[] = {{9, 9},   {10, 11}, {12, 13}, {13, 15},
                                         {30, 32}, {31, 34}, {48, 51}, {49, 53}};
    for (auto& [number, index] : cases)
        EXPECT_EQ(SyncGuidResponse::UpgradeLegacyLessonNumberToNewIndex(number), index);
}
