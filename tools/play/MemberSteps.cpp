// Steps about the member server, which `play` starts with the app, and about the family that it knows.

#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/QvApiManager.h"
#include "app/user/UserManager.h"
#include "engine/device/PretendedDevice.h"
#include "engine/net/WebRequest.h"
#include "tools/play/Steps.h"

#include <algorithm>

template <class T> static T Finish(const Task<T>& task) {
    while (!task.IsOver()) MainLoop::RunFrame();
    return task.Result();
}

static std::string Control(const std::string& order, const std::string& details) {
    MainLoop::RunFrame(); // what the app has asked already is answered before the order counts
    const WebReply reply =
        Finish(Send({.url = QvApi::BaseAddress + "control/" + order, .method = "POST", .body = details}));
    if (reply.outcome != WebOutcome::Success) throw PlayError(reply.text.empty() ? reply.error : reply.text);
    return reply.text == "{}" ? "" : reply.text;
}

static std::string Order(App&, PlayWords& words) {
    const std::string order = words.Word("an order");
    return Control(order, words.IsEmpty() ? "{}" : words.Word("details"));
}

static std::optional<std::string> AnswerDiffers(App&, PlayWords& words) {
    const std::string answer = Control(words.Word("an order"), ""), part = words.Word("a part of the answer");
    if (answer.find(part) != std::string::npos) return std::nullopt;
    return "the member server says " + answer;
}

static std::string LogIn(App&, PlayWords& words) {
    const std::string email = words.IsEmpty() ? "robin@family.example" : words.Word("an email address");
    auto reply = Finish(QvApi::GrownupLogin(email));
    if (reply.ContainsError(ResponseError::UnvalidatedDevice)) {
        Control("open-mail", "");
        reply = Finish(QvApi::GrownupValidateDevice(email));
    }
    if (!reply.Successful() || !reply.data) throw PlayError(reply.ListAllErrorTypes());
    LoginHelper::LogInGrownup(*reply.data);
    return "";
}

void NeedFamily(App& app) {
    Settle();
    if (Users().HasServerAccount()) return;
    FollowStep(app, "login");
    Settle();  // onboarding leads to the map
    RunFor(3); // the account is up to date by then
}

static std::string LogOut(App&, PlayWords&) {
    Users().Logout();
    return "";
}

static std::string AddChild(App&, PlayWords& words) {
    const auto reply =
        Finish(QvApi::AddChild(5, "4", ChildModel::ChildGenderUnspecified, words.Word("a name"), ""));
    if (!reply.Successful() || !reply.data) throw PlayError(reply.ListAllErrorTypes());
    Users().AddChild(std::make_shared<ChildModel>(*reply.data));
    Users().SaveUser();
    return "";
}

static std::string DeleteChildElsewhere(App&, PlayWords& words) {
    const std::string name = words.Word("a name");
    const auto& children = Users().Children();
    const auto child = std::ranges::find(children, name, [](auto& each) { return each->childsName; });
    if (child == children.end()) throw PlayError("there is no child called " + name);
    const auto reply = Finish(QvApi::ArchiveChild((*child)->childsId));
    return reply.Successful() ? "" : throw PlayError(reply.ListAllErrorTypes());
}

static ChildHandle CurrentChild() {
    if (const auto child = Users().CurrentChild()) return child;
    throw PlayError("there is no child");
}
static std::string RenameElsewhere(App&, PlayWords& words) {
    const auto reply = Finish(
        QvApiManager::UpdateChild(QvApiManager::ChangeNameRequest(*CurrentChild(), words.Word("a name"))));
    return reply.Status == QvResponseStatus::Success ? "" : throw PlayError(reply.ToString());
}

static LessonPlace PlaceIn(PlayWords& words) {
    const int lesson = int(words.Number("a lesson index"));
    return {lesson, words.IsEmpty() ? 0 : int(words.Number("a task index"))};
}

static std::string SetProgress(App&, PlayWords& words) {
    const auto child = CurrentChild();
    const LessonPlace before = child->Place();
    child->MoveTo(PlaceIn(words));
    Users().SaveUser();
    // So that another device can lead her on from there
    if (child->Place() < before && Users().HasServerAccount()) Finish(Users().SyncUserWithServer());
    return "";
}

static std::string SetProgressElsewhere(App&, PlayWords& words) {
    const auto child = CurrentChild();
    const auto copy = std::make_shared<ChildModel>(*child);
    copy->MoveTo(PlaceIn(words));
    Finish(QvApi::UpdateLessonProgress(copy));
    return "";
}

static std::string JoinElsewhere(App&, PlayWords& words) {
    const std::string code = words.Word("a code");
    const std::string child = NewGuid();
    const auto place = Finish(QvApi::CheckClassCode(code));
    if (!place.data) throw PlayError(place.ListAllErrorTypes());
    std::string& device = PretendedDevice::I().id;
    const std::string own = std::exchange(device, "phone of another parent");
    const auto reply = Finish(QvApi::FtueSignup({.childsAge = "5",
                                                 .childsGender = "female",
                                                 .childsName = place.data->name,
                                                 .childsGuid = child,
                                                 .email = "lou@home.example",
                                                 .childsClassCode = code}));
    device = own;
    return reply.Successful() ? "" : throw PlayError(reply.ListAllErrorTypes());
}

static const PlaySteps steps{
    {"login", "[EMAIL] - signs a family in that the member server knows, without any page", &LogIn},
    {"logout", "- signs out whoever is signed in, without any page", &LogOut},
    {"child", "NAME - gives the family another child, without any page", &AddChild},
    {"delete-elsewhere", "NAME - deletes a child on another device; this one hears of it with the next sync",
     &DeleteChildElsewhere},
    {"rename-elsewhere", "NAME - names the current child on another device, of which this one hears likewise",
     &RenameElsewhere},
    {"progress", "LESSON [TASK] - takes the current child to a lesson index and a task index", &SetProgress},
    {"elsewhere", "LESSON [TASK] - the same on another device; this one hears of it with the next sync",
     &SetProgressElsewhere},
    {"join-elsewhere", "CODE - has a parent sign up with the code of a class, on another phone",
     &JoinElsewhere},
    {"members", "ORDER [JSON] - tells the member server something, as its README says: members behave",
     &Order},
};
static const PlayFacts facts{
    {"members", "ORDER TEXT - a part of what the member server answers: expect members data Mila",
     &AnswerDiffers},
};
