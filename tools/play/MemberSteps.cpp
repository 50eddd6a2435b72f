// Steps for the member server, which `play` starts along with the app, and for the family it knows.

#include "app/shell/LoginHelper.h"
#include "app/user/QvApi.h"
#include "app/user/QvApiManager.h"
#include "app/user/UserManager.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/net/WebRequest.h"
#include "tools/play/Steps.h"

#include <algorithm>

template <class T> static T Finish(const Task<T>& task) {
    while (!task.IsOver()) MainLoop::RunFrame();
    return task.Result();
}

static std::string Control(const std::string& order, const std::string& details) {
    MainLoop::RunFrame(); // so that requests already sent are answered before the order takes effect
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
    const std::string answer = Control(words.Word("an order"), "");
    const std::string part = words.Word("a part of the answer");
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

void EnsureFamily(App& app) {
    Settle();
    if (Users().HasServerAccount()) return;
    FollowStep(app, "login");
    Settle();  // until onboarding has led to the map
    RunFor(3); // until the account is up to date
}

static std::string LogOut(App&, PlayWords&) {
    Users().Logout();
    return "";
}

static std::string AddChild(App&, PlayWords& words) {
    const auto reply = Finish(QvApi::AddChild(/*avatarNumber*/ 5, /*childsAge*/ "4",
                                              ChildModel::ChildGenderUnspecified, words.Word("a name"),
                                              /*childsClassCode*/ ""));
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
    if (!reply.Successful()) throw PlayError(reply.ListAllErrorTypes());
    return "";
}

static ChildHandle CurrentChild() {
    if (const auto child = Users().CurrentChild()) return child;
    throw PlayError("there is no child");
}
static std::string RenameElsewhere(App&, PlayWords& words) {
    const auto reply = Finish(
        QvApiManager::UpdateChild(QvApiManager::ChangeNameRequest(*CurrentChild(), words.Word("a name"))));
    if (reply.Status != QvResponseStatus::Success) throw PlayError(reply.ToString());
    return "";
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
    // If the server didn't know that she was moved back, and another device then moved her forward, the two
    // moves would conflict, and she might stay back.
    const bool wasMovedBack = child->Place() < before;
    if (wasMovedBack && Users().HasServerAccount()) Finish(Users().SyncUserWithServer());
    return "";
}

static std::string SetProgressElsewhere(App&, PlayWords& words) {
    const auto copy = std::make_shared<ChildModel>(*CurrentChild());
    copy->MoveTo(PlaceIn(words));
    Finish(QvApi::UpdateLessonProgress(copy));
    return "";
}

// Another family uses the class code first, on its own phone.
static std::string JoinElsewhere(App&, PlayWords& words) {
    const std::string code = words.Word("a code");
    const std::string childsGuid = NewGuid();
    const auto pupil = Finish(QvApi::CheckClassCode(code));
    if (!pupil.data) throw PlayError(pupil.ListAllErrorTypes());
    std::string& device = SimulatedDevice::I().id;
    const std::string ownDevice = device;
    device = "phone of another parent"; // requests contain the device's id
    const auto signup = QvApi::FtueSignup({.childsAge = "5",
                                           .childsGender = "female",
                                           .childsName = pupil.data->name,
                                           .childsGuid = childsGuid,
                                           .email = "lou@home.example",
                                           .childsClassCode = code});
    while (!signup.IsOver()) MainLoop::RunFrame();
    device = ownDevice; // must come before Result, which throws if the signup has failed
    const auto reply = signup.Result();
    if (!reply.Successful()) throw PlayError(reply.ListAllErrorTypes());
    return "";
}

static const PlaySteps steps{
    {"login", "[EMAIL] - signs in a family that the member server knows, without any page", &LogIn},
    {"logout", "- signs out the family or teacher, without any page", &LogOut},
    {"child", "NAME - gives the family another child, without any page", &AddChild},
    {"delete-elsewhere", "NAME - deletes a child on another device; this one learns of it with the next sync",
     &DeleteChildElsewhere},
    {"rename-elsewhere", "NAME - renames the current child on another device; this one learns of it likewise",
     &RenameElsewhere},
    {"progress", "LESSON [TASK] - takes the current child to a lesson index and a task index", &SetProgress},
    {"elsewhere", "LESSON [TASK] - the same on another device; this one learns of it with the next sync",
     &SetProgressElsewhere},
    {"join-elsewhere", "CODE - has a parent sign up with the code of a class, on another phone",
     &JoinElsewhere},
    {"members", "ORDER [JSON] - sends the member server one of the orders in its README: members behave",
     &Order},
};
static const PlayFacts facts{
    {"members", "ORDER TEXT - a part of what the member server answers: expect members data Mila",
     &AnswerDiffers},
};
