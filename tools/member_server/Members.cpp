#include "tools/member_server/Members.h"

#include <algorithm>
#include <cctype>
#include <cstdint>
#include <fstream>
#include <random>
#include <regex>
#include <sstream>
#include <stdexcept>

namespace {

const char* const firstData = R"({
    "nextId": 2000,
    "accounts": [
        {
            "grownupId": 1001, "email": "robin@family.example", "emailStatus": "valid",
            "loginHash": "", "districtId": 0, "cohortId": 4, "loginType": "email",
            "name": "Robin", "age": "35-44", "relation": "parent",
            "unlockedGrownupGuides": 1, "completedGrownupGuides": 0, "settings": [], "devices": []
        },
        {
            "grownupId": 1002, "email": "sam@web.example", "emailStatus": "valid",
            "loginHash": "", "districtId": 0, "cohortId": 7, "loginType": "email",
            "unlockedGrownupGuides": 0, "completedGrownupGuides": 0, "settings": [], "devices": []
        },
        {
            "teacherId": 1003, "email": "kim@school.example", "emailStatus": "valid", "loginType": "pin",
            "cohortId": 2, "pin": "246810", "firstName": "Kim", "lastName": "Larsen", "nickname": "Mx. Larsen",
            "unlockedGrownupGuides": 0, "completedGrownupGuides": 0, "settings": [],
            "sections": [
                {"sectionName": "Otters", "sectionId": 1, "period": "1", "grade": "K"},
                {"sectionName": "Herons", "sectionId": 2, "period": "2", "grade": "1"}
            ]
        }
    ],
    "children": [
        {
            "userId": 1101, "childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a01", "childsName": "Mila",
            "childsGender": "female", "childsAge": "5", "avatarNumber": 3, "placementLessonIndex": -1,
            "currentLessonIndex": 12, "currentTaskIndex": 2, "curriculumVersion": 6,
            "lastLessonCompletedStamp": 1700000000, "settings": [], "grownupId": 1001
        },
        {
            "userId": 1102, "childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7a02", "childsName": "Jonas",
            "childsGender": "male", "childsAge": "4", "avatarNumber": 7, "placementLessonIndex": -1,
            "currentLessonIndex": 0, "currentTaskIndex": 0, "curriculumVersion": 6,
            "lastLessonCompletedStamp": 1700000000, "settings": [], "grownupId": 1001
        },
        {
            "userId": 1201, "childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b01", "childsName": "Aiko",
            "childsGender": "female", "childsAge": "6", "avatarNumber": 1, "placementLessonIndex": 20,
            "currentLessonIndex": 24, "currentTaskIndex": 0, "curriculumVersion": 6,
            "lastLessonCompletedStamp": 1700000000, "settings": [], "childsClassCode": "OTTERS01",
            "teacherId": 1003, "teacherName": "Mx. Larsen", "sectionId": 1
        },
        {
            "userId": 1202, "childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b02", "childsName": "Ben",
            "childsGender": "male", "childsAge": "5", "avatarNumber": 5, "placementLessonIndex": -1,
            "currentLessonIndex": 3, "currentTaskIndex": 1, "curriculumVersion": 6,
            "lastLessonCompletedStamp": 1700000000, "settings": [], "childsClassCode": "OTTERS02",
            "teacherId": 1003, "teacherName": "Mx. Larsen", "sectionId": 1
        },
        {
            "userId": 1203, "childsId": "5d1f2f86-6f0a-4c39-9a53-0f3c5f1b7b03", "childsName": "Noor",
            "childsAge": "7", "avatarNumber": 9, "placementLessonIndex": -1,
            "currentLessonIndex": 0, "currentTaskIndex": 0, "curriculumVersion": 6,
            "lastLessonCompletedStamp": 0, "settings": [], "childsClassCode": "HERONS01",
            "teacherId": 1003, "teacherName": "Mx. Larsen", "sectionId": 2
        }
    ]
})";

// A form lists the members of a request in order. A question mark means that a member is optional.
bool Fits(const Json& body, const std::string& form) {
    std::istringstream words(form);
    auto member = body.begin();
    for (std::string name; words >> name;) {
        const bool isOptional = name.back() == '?';
        if (isOptional) name.pop_back();
        if (member != body.end() && member.key() == name)
            ++member;
        else if (!isOptional)
            return false;
    }
    return member == body.end();
}

// The members of each kind of record we send
const char* const childRecord =
    "userId childsId childsName childsGender childsAge avatarNumber childsClassCode "
    "childsReadinessResponses placementLessonIndex teacherId teacherName settings currentLessonIndex "
    "currentTaskIndex curriculumVersion lastLessonCompletedStamp";
const char* const pupilRecord =
    "sectionId childsName userId avatarNumber childsGender childsAge lastActivity "
    "childsId currentLessonIndex currentTaskIndex";
const char* const grownupRecord =
    "grownupId email emailStatus districtId cohortId loginType name age relation "
    "unlockedGrownupGuides completedGrownupGuides settings";
const char* const signupRecord =
    "grownupId email emailStatus loginHash cohortId children loginType name age relation";
const char* const syncRecord =
    "email emailStatus teacherId unlockedGrownupGuides completedGrownupGuides settings";
const char* const teacherRecord = "email emailStatus teacherId loginType cohortId";

Json Pick(const Json& record, const char* names) {
    Json picked = Json::object();
    std::istringstream words(names);
    for (std::string name; words >> name;)
        if (record.contains(name)) picked[name] = record[name];
    return picked;
}

Json::array_t& Items(Json& list) { return *list.get_ptr<Json::array_t*>(); }

void RemoveNulls(Json& record) {
    auto member = record.begin();
    while (member != record.end())
        if (member->is_null())
            member = record.erase(member);
        else
            ++member;
}

std::string Lower(std::string text) {
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
    return text;
}

// Teachers write class codes in two halves, separated by a hyphen or a space.
std::string PlainCode(std::string code) {
    std::erase_if(code, [](unsigned char c) { return c == '-' || std::isspace(c); });
    return Lower(code);
}

std::string RandomText() {
    static std::random_device random;
    std::string text;
    for (int i = 0; i < 32; ++i) text += "0123456789abcdef"[random() % 16];
    return text;
}

bool IsTrusted(const Json& family, const std::string& device) {
    const Json& devices = family.at("devices");
    return std::find(devices.begin(), devices.end(), device) != devices.end();
}

// The latest report wins.
void CopyProgress(Json& child, const Json& sent) {
    child.update(Pick(sent, "currentLessonIndex currentTaskIndex placementLessonIndex curriculumVersion "
                            "lastLessonCompletedStamp"));
}

void StoreSetting(Json& settings, const Call& call) {
    const Json& body = call.body;
    std::erase_if(Items(settings), [&](const Json& entry) { return entry["key"] == body.at("name"); });
    settings.push_back({{"key", body["name"]},
                        {"value", body.contains("value") ? body["value"] : Json()},
                        {"stamp", call.time}});
}

} // namespace

Members::Members(std::filesystem::path dataFile, std::string ownUrl,
                 std::function<void(const std::string&, const std::string&)> sendMail)
    : file(std::move(dataFile)), url(std::move(ownUrl)), mail(std::move(sendMail)) {
    if (!file.empty() && exists(file)) {
        data = Json::parse(std::ifstream(file));
        std::ifstream lines(std::filesystem::path(file).replace_extension("events"));
        for (std::string line; std::getline(lines, line);) {
            Json event = Json::parse(line, nullptr, false);
            const bool isComplete = event.is_object(); // unless the server was killed while writing this line
            if (!isComplete) continue;
            eventIds.insert(event.value("event_id", ""));
            events.push_back(std::move(event));
        }
    } else {
        data = Json::parse(firstData);
        // A login hash is as good as a password, so it can't be in the source.
        for (Json& account : data["accounts"])
            if (account.contains("loginHash")) account["loginHash"] = RandomText();
        Save();
    }
}

struct Members::Request {
    Json (Members::*answer)(const Call&);
    std::vector<std::string> forms; // empty for events, which can have any members and are stored as they are

    bool Accepts(const Json& body) const {
        const auto fits = [&](const std::string& form) { return Fits(body, form); };
        return forms.empty() || std::ranges::any_of(forms, fits);
    }
};

const Members::Request* Members::FindRequest(const std::string& path) {
    static const std::string progress = "childsGuid currentLessonIndex currentTaskIndex placementLessonIndex "
                                        "curriculumVersion unlockedGrownupGuides completedGrownupGuides "
                                        "lastLessonCompletedStamp";
    static const std::string guides = "childsGuid unlockedGrownupGuides completedGrownupGuides";
    static const std::string signup =
        "avatarNumber childsAge childsGender childsName cohortId deviceType timeZone utcOffset "
        "childsReadinessResponses deviceId childsGuid forceParent grownupGuid grownupName grownupAge "
        "grownupRelation childsClassCode ";
    // Each path, the function that answers it, and the forms that a request may have. {""} only accepts
    // requests without any members, and {} accepts all requests.
    static const std::map<std::string, Request> requests{
        {"v4/grownup/login",
         {&Members::LogIn, {"email deviceId grownupGuid", "loginHash deviceId", "email deviceId polling"}}},
        {"v4/grownup/signup", {&Members::SignUp, {signup + "email", signup + "noEmail"}}},
        {"v4/grownup/open-app-sync", {&Members::Sync, {"childsGuid"}}},
        {"v4/grownup/lesson-complete", {&Members::CompleteLesson, {progress, guides}}},
        {"v4/grownup/play-game", {&Members::PlayGame, {"game childsGuid"}}},
        {"v4/grownup/add-child",
         {&Members::AddChild, {"avatarNumber childsAge childsGender childsName childsGuid childsClassCode"}}},
        {"v4/grownup/archive-child", {&Members::ArchiveChild, {"childsGuid"}}},
        {"v4/grownup/edit-grownup",
         {&Members::EditGrownup, {"grownupId grownupGuid emailAddr grownupName? grownupRelation?"}}},
        {"v4/grownup/set-grownup-setting", {&Members::SetGrownupSetting, {"name value"}}},
        {"v4/grownup/set-child-setting", {&Members::SetChildSetting, {"childsGuid name value"}}},
        {"v4/grownup/check-class-code", {&Members::CheckClassCode, {"childsClassCode"}}},
        {"v4/grownup/use-class-code", {&Members::UseClassCode, {"childsGuid childsClassCode"}}},
        {"v4/teacher/email-exists", {&Members::FindTeacher, {"email"}}},
        {"v4/teacher/login", {&Members::LogInTeacher, {"email pin"}}},
        {"v4/teacher/children", {&Members::ListClass, {""}}},
        {"v4/teacher/switch-child", {&Members::SwitchChild, {"childsGuid userId"}}},
        {"v4/teacher/set-avatar", {&Members::UpdateChild, {"avatarNumber userId childsGuid"}}},
        {"v4/teacher/open-app-sync", {&Members::Sync, {"childsGuid"}}},
        {"v4/teacher/lesson-complete", {&Members::CompleteLesson, {progress, guides}}},
        {"v4/teacher/play-game", {&Members::PlayGame, {"game childsGuid"}}},
        {"v4/analytics", {&Members::RecordEvent, {}}},
        {"analytics", {&Members::RecordEvent, {}}}, // older events, which have no id
        {"site/contact-support",
         {&Members::ContactSupport, {"name email originalEmail grownupId reason message"}}},
        {"v3/update-child",
         {&Members::UpdateChild,
          {"grownupGuid grownupId childsId childsGender childsAge childsName avatarNumber deviceId"}}},
        {"v3/change-email", {&Members::EditGrownup, {"grownupId grownupGuid emailAddr deviceId"}}},
        {"v3/reset-child", {&Members::ResetChild, {"grownupId grownupGuid childsId deviceId"}}},
    };
    const auto found = requests.find(path);
    return found == requests.end() ? nullptr : &found->second;
}

Reply Members::Answer(Call call) {
    const Request* request = FindRequest(call.path);
    if (!request || !request->Accepts(call.body)) {
        std::string description = call.path;
        for (const auto& member : call.body.items()) description += " " + member.key();
        notUnderstood += description + "\n";
        return {request ? 400 : 404, "Not understood: " + description};
    }
    const bool isEvent = request->forms.empty(); // events are stored as they came
    if (!isEvent) RemoveNulls(call.body);        // null means that there's no value, so defaults apply

    // Older calls identify the caller in the body, and report refusals as HTTP statuses.
    const bool isOld = call.path.starts_with("v3/");
    if (isOld) {
        call.grownupId = call.body.value("grownupId", 0);
        call.device = call.body.value("deviceId", "");
        call.body["childsGuid"] = call.body.value("childsId", "");
    }
    if (call.path.starts_with("v4/teacher/")) call.grownupId = 0; // families can't access classes
    try {
        Json result = (this->*request->answer)(call);
        Save();
        if (isOld) return {200, Json::object()};
        return {200, Json{{"status", "success"}, {"data", std::move(result)}}};
    } catch (const Refusal& refusal) {
        if (isOld) {
            const bool isStranger = refusal.type == "invalidGrownupCredentials";
            const Json error = Json::array({isStranger ? "grownupGuid" : refusal.type, refusal.message});
            return {400, Json{{"errors", Json::array({error})}, {"logout", isStranger}}};
        }
        const Json error{{"type", refusal.type}, {"message", refusal.message}};
        return {200, Json{{"status", "error"}, {"errors", Json::array({error})}}};
    }
}

bool Members::OpenLink(const std::string& token) {
    const auto link = links.extract(token);
    if (link.empty()) return false;
    for (Json& account : data["accounts"]) {
        if (account.value("grownupId", 0) != link.mapped().grownupId) continue;
        account["devices"].push_back(link.mapped().device);
        account["emailStatus"] = "valid";
    }
    Save();
    return true;
}

std::optional<Json> Members::FindChild(const std::string& device, int grownupId,
                                       const std::string& childsId) {
    Call call;
    call.device = device;
    call.grownupId = grownupId;
    call.body = {{"childsGuid", childsId}};
    try {
        Account(call); // refuses a device that isn't logged in
        const bool isForAnyChild = childsId.empty();
        return isForAnyChild ? Json::object() : Child(call);
    } catch (const Refusal&) { return std::nullopt; }
}

void Members::MovePupil(const std::string& childsId, int teacherId) {
    for (Json& child : data["children"])
        if (child["childsId"] == childsId) child["teacherId"] = teacherId;
    Save();
}

// Families

Json Members::LogIn(const Call& call) {
    const bool hasHash = !call.body.value("loginHash", "").empty();
    const Json& family = hasHash ? LogInWithHash(call) : LogInWithEmail(call);
    Json reply = WithChildren(family);
    reply["loginHash"] = family.at("loginHash");
    return reply;
}

// Only devices that have logged in know the hash, so a new device with the right one needs no link by email.
Json& Members::LogInWithHash(const Call& call) {
    const std::string hash = call.body.at("loginHash");
    const std::string device = call.body.value("deviceId", "");
    for (Json& family : data["accounts"]) {
        if (family.value("loginHash", "") != hash) continue;
        if (!IsTrusted(family, device)) family.at("devices").push_back(device);
        return family;
    }
    throw Refusal{"invalidGrownupCredentials", "This login is no longer valid."};
}

// Refuses a new device until somebody has opened the link that we send by email.
Json& Members::LogInWithEmail(const Call& call) {
    const std::string email = call.body.value("email", "");
    const std::string device = call.body.value("deviceId", "");
    Json* family = FindAccount(email, "grownupId");
    if (!family && FindAccount(email, "teacherId"))
        throw Refusal{"hasTeacher", "There is only a teacher account with this email address."};
    if (!family) throw Refusal{"noAccount", "There is no account with this email address."};
    if (ChildrenOf(*family).empty()) throw Refusal{"noChildren", "This account has no child yet."};
    if (IsTrusted(*family, device)) return *family;
    const bool isStillWaiting = call.body.contains("polling"); // for somebody to open the link
    if (!isStillWaiting) {
        const std::string token = RandomText();
        links[token] = {family->at("grownupId"), device};
        mail(email, "Log in to Quorvel: " + url + "link/" + token);
    }
    throw Refusal{"unvalidatedDevice", "Please open the link that we have sent to you."};
}

Json Members::SignUp(const Call& call) {
    const Json& body = call.body;
    const std::string email = body.value("email", "");
    const std::string device = body.value("deviceId", "");
    const bool hasEmail = !body.value("noEmail", false);
    const Json* known = FindFamilyToComplete(call);
    Json family = known ? *known : NewFamily(); // a copy, so a refused signup leaves the account as it was
    const int id = family["grownupId"];
    family.update({{"grownupGuid", body.value("grownupGuid", "")},
                   {"cohortId", body.value("cohortId", 1)},
                   {"loginType", hasEmail ? "email" : "device"},
                   {"name", body.value("grownupName", "")},
                   {"age", body.value("grownupAge", "")},
                   {"relation", body.value("grownupRelation", "")}});
    if (!IsTrusted(family, device)) family["devices"].push_back(device);
    if (hasEmail) {
        SetEmail(family, email);
        if (FindAccount(email, "teacherId") && !body.value("forceParent", false))
            throw Refusal{"hasTeacher", "There is only a teacher account with this email address."};
    } else {
        for (const char* member : {"email", "emailStatus"}) family.erase(member);
    }
    StoreChild(NewChild(call, id));
    StoreAccount(family);

    Json reply = WithChildren(family);
    reply["loginHash"] = family["loginHash"]; // WithChildren leaves out this secret
    return Pick(reply, signupRecord);
}

// The account that a signup continues, if any.
const Json* Members::FindFamilyToComplete(const Call& call) {
    const Json& body = call.body;
    const std::string device = body.value("deviceId", "");
    // If the reply to a signup got lost, the app sends the same signup again.
    const Json* known = nullptr;
    for (const Json& account : data["accounts"]) {
        // The defaults differ, so that two missing ids don't count as the same.
        const bool isSameFamily = account.value("grownupGuid", "") == body.value("grownupGuid", "-");
        if (isSameFamily && IsTrusted(account, device)) known = &account;
    }
    if (known || body.value("noEmail", false)) return known;
    // An account that was created on the web has no child yet.
    const Json* account = FindAccount(body.value("email", ""), "grownupId");
    return account && ChildrenOf(*account).empty() ? account : nullptr;
}

Json Members::NewFamily() {
    return {{"grownupId", NextId()},      {"loginHash", RandomText()},   {"districtId", 0},
            {"unlockedGrownupGuides", 0}, {"completedGrownupGuides", 0}, {"settings", Json::array()},
            {"devices", Json::array()}};
}

Json Members::Sync(const Call& call) {
    const Json& account = Account(call);
    Json reply = Pick(account, syncRecord);
    const bool isTeacher = call.teacherId > 0;
    if (!isTeacher) {
        reply["children"] = ChildrenOf(account);
        return reply;
    }
    // A teacher's device has only one pupil at a time.
    reply["children"] = Json::array();
    if (call.body.contains("childsGuid")) reply["children"].push_back(Pick(Child(call), childRecord));
    return reply;
}

Json Members::CompleteLesson(const Call& call) {
    Json& account = Account(call);
    Json& child = Child(call);
    account.update(Pick(call.body, "unlockedGrownupGuides completedGrownupGuides"));
    child["lastActivity"] = call.time;
    CopyProgress(child, call.body);
    return Json::object();
}

Json Members::PlayGame(const Call& call) {
    Child(call)["lastActivity"] = call.time;
    return Json::object();
}

Json Members::AddChild(const Call& call) {
    const int grownupId = Account(call).at("grownupId");
    if (call.body.value("childsName", "").empty()) throw Refusal{"childsName", "Please enter a name."};
    const Json child = NewChild(call, grownupId);
    StoreChild(child);
    return Pick(child, childRecord);
}

Json Members::ArchiveChild(const Call& call) {
    Json& child = Child(call);
    if (ChildrenOf(Account(call)).size() < 2)
        throw Refusal{"noChildren", "The last child of a family stays."};
    if (child.contains("teacherId")) // the class keeps the place for the next child who joins with its code
        child.erase("grownupId");
    else
        std::erase(Items(data["children"]), Json(child)); // a copy, since this moves the list's items
    return Json::object();
}

Json Members::UpdateChild(const Call& call) {
    Child(call).update(Pick(call.body, "childsName childsGender childsAge avatarNumber"));
    return Json::object();
}

Json Members::ResetChild(const Call& call) {
    CopyProgress(
        Child(call),
        {{"currentLessonIndex", 0}, {"currentTaskIndex", 0}, {"lastLessonCompletedStamp", call.time}});
    return Json::object();
}

Json Members::EditGrownup(const Call& call) {
    Json& account = Account(call);
    if (const std::string email = call.body.value("emailAddr", ""); !email.empty()) SetEmail(account, email);
    if (call.body.contains("grownupName")) account["name"] = call.body["grownupName"];
    if (call.body.contains("grownupRelation")) account["relation"] = call.body["grownupRelation"];
    return Json::object();
}

Json Members::SetGrownupSetting(const Call& call) {
    Json& account = Account(call);
    StoreSetting(account["settings"], call);
    return WithChildren(account);
}

Json Members::SetChildSetting(const Call& call) {
    StoreSetting(Child(call)["settings"], call);
    return WithChildren(Account(call));
}

Json Members::ContactSupport(const Call& call) {
    mail("support", call.body.value("name", "") + " <" + call.body.value("email", "") + ">, " +
                        call.body.value("reason", "") + ": " + call.body.value("message", ""));
    return Json::object();
}

Json Members::RecordEvent(const Call& call) {
    const std::string id = call.body.value("event_id", "");
    const bool needsId = call.path == "v4/analytics";
    if (needsId) {
        if (id.empty()) throw Refusal{"unknown", "An event needs an event_id."};
        const bool isNew = eventIds.insert(id).second;
        if (!isNew) return Json::object(); // the app may send an event twice
    }
    events.push_back(call.body);
    if (!file.empty())
        std::ofstream(std::filesystem::path(file).replace_extension("events"), std::ios::app)
            << call.body << '\n';
    return Json::object();
}

// Classes

Json Members::CheckClassCode(const Call& call) {
    const Json& pupil = FindClassPlace(call.body.value("childsClassCode", ""));
    RequireFree(pupil);
    Json reply{{"user_id", std::to_string(pupil["userId"].get<int>())},
               {"name", pupil["childsName"]},
               {"join_code", pupil["childsClassCode"]}};
    for (const Json& teacher : data["accounts"])
        if (teacher.value("teacherId", 0) == pupil["teacherId"])
            reply["teacher"] = {{"teacher_id", std::to_string(pupil["teacherId"].get<int>())},
                                {"first_name", teacher["firstName"]},
                                {"last_name", teacher["lastName"]},
                                {"nick_name", teacher["nickname"]}};
    return reply;
}

Json Members::UseClassCode(const Call& call) {
    Json child = Child(call); // a copy, since JoinClass removes an item from the list of children
    JoinClass(child, call.body.value("childsClassCode", ""));
    Child(call) = child;
    return {{"status", "joined"}};
}

Json Members::FindTeacher(const Call& call) {
    const std::string email = call.body.value("email", "");
    if (const Json* teacher = FindAccount(email, "teacherId")) return Pick(*teacher, teacherRecord);
    if (FindAccount(email, "grownupId"))
        throw Refusal{"hasGrownup", "There is only a parent account with this email address."};
    throw Refusal{"doesNotExist", "There is no account with this email address."};
}

Json Members::LogInTeacher(const Call& call) {
    const Json reply = FindTeacher(call);
    Call identified = call;
    identified.teacherId = reply["teacherId"];
    identified.pin = call.body.value("pin", "");
    Account(identified); // refuses a wrong PIN
    return reply;
}

Json Members::ListClass(const Call& call) {
    const Json& teacher = Account(call);
    Json pupils = Json::array();
    for (const Json& child : data["children"])
        if (child.value("teacherId", 0) == call.teacherId) pupils.push_back(Pick(child, pupilRecord));
    std::ranges::sort(Items(pupils), {},
                      [](const Json& pupil) { return Lower(pupil.value("childsName", "")); });
    return {{"sections", teacher["sections"]}, {"children", pupils}};
}

Json Members::SwitchChild(const Call& call) { return Pick(Child(call), childRecord); }

// Shared by several calls

Json& Members::Account(const Call& call) {
    if (call.teacherId > 0) {
        for (Json& account : data["accounts"]) {
            if (account.value("teacherId", 0) != call.teacherId) continue;
            if (account["pin"] != call.pin) throw Refusal{"invalidPin", "Incorrect PIN. Try again."};
            return account;
        }
        throw Refusal{"invalidTeacherCredentials", "There is no such teacher."};
    }
    for (Json& account : data["accounts"]) {
        const bool isNamed = call.grownupId > 0 && account.value("grownupId", 0) == call.grownupId;
        if (isNamed && IsTrusted(account, call.device)) return account;
    }
    throw Refusal{"invalidGrownupCredentials", "The device does not match grownupId"};
}

Json& Members::Child(const Call& call) {
    const char* owner = call.teacherId > 0 ? "teacherId" : "grownupId";
    const int id = Account(call).at(owner);
    for (Json& child : data["children"])
        if (child["childsId"] == call.body.value("childsGuid", "") && child.value(owner, 0) == id)
            return child;
    throw Refusal{"doesNotExist", "Invalid child guid"};
}

Json* Members::FindAccount(const std::string& email, const char* idName) {
    for (Json& account : data["accounts"])
        if (account.contains(idName) && Lower(account.value("email", "")) == Lower(email) && !email.empty())
            return &account;
    return nullptr;
}

Json& Members::FindClassPlace(const std::string& code) {
    const std::string plainCode = PlainCode(code);
    for (Json& child : data["children"])
        if (!plainCode.empty() && PlainCode(child.value("childsClassCode", "")) == plainCode) return child;
    throw Refusal{"doesNotExist", "There is no class with this code. Please check it and try again."};
}

void Members::RequireFree(const Json& place) {
    if (place.contains("grownupId"))
        throw Refusal{
            "doesNotExist",
            "Somebody has used this code already. Log in with the other parent's account, or ask the "
            "teacher for a new code."};
}

Json Members::ChildrenOf(const Json& account) const {
    const char* owner = account.contains("teacherId") ? "teacherId" : "grownupId";
    Json children = Json::array();
    for (const Json& child : data["children"])
        if (child.value(owner, 0) == account[owner]) children.push_back(Pick(child, childRecord));
    return children;
}

Json Members::WithChildren(const Json& account) const {
    Json reply = Pick(account, grownupRecord);
    reply["children"] = ChildrenOf(account);
    return reply;
}

// If the request was repeated, the family already has the child, who may have made progress since.
Json Members::NewChild(const Call& call, int grownupId) {
    const Json& body = call.body;
    Json child;
    for (const Json& known : data["children"])
        if (known["childsId"] == body.at("childsGuid") && known.value("grownupId", 0) == grownupId)
            child = known;
    if (child.is_null())
        child = Json{{"userId", NextId()},
                     {"childsId", body.at("childsGuid")},
                     {"placementLessonIndex", -1},
                     {"currentLessonIndex", 0},
                     {"currentTaskIndex", 0},
                     {"curriculumVersion", call.curriculumVersion},
                     {"lastLessonCompletedStamp", 0},
                     {"settings", Json::array()},
                     {"grownupId", grownupId}};
    child.update({{"childsName", body.value("childsName", "")},
                  {"childsGender", body.value("childsGender", "")},
                  {"childsAge", body.value("childsAge", "")},
                  {"avatarNumber", body.value("avatarNumber", 0)},
                  {"childsReadinessResponses", body.value("childsReadinessResponses", Json::array())}});
    if (const std::string code = body.value("childsClassCode", ""); !code.empty()) JoinClass(child, code);
    return child;
}

void Members::StoreChild(const Json& child) {
    std::erase_if(Items(data["children"]), [&](const Json& other) {
        return other["childsId"] == child["childsId"] && other.value("grownupId", 0) == child["grownupId"];
    });
    data["children"].push_back(child);
}

void Members::StoreAccount(const Json& account) {
    const int id = account.at("grownupId");
    std::erase_if(Items(data["accounts"]),
                  [&](const Json& other) { return other.value("grownupId", 0) == id; });
    data["accounts"].push_back(account);
}

void Members::SetEmail(Json& account, const std::string& email) {
    static const std::regex form(R"([^\s@]+@[^\s@]+\.[^\s@]+)");
    if (!std::regex_match(email, form)) throw Refusal{"email", "Please enter a valid email address."};
    if (Lower(account.value("email", "")) == Lower(email)) return;
    const Json* other = FindAccount(email, "grownupId");
    if (other && other->at("grownupId") != account.value("grownupId", 0))
        throw Refusal{"grownupExists", "An account with this email address already exists."};
    account["email"] = email;
    account["emailStatus"] = "unknown";
}

// The family's child takes the place in the class, and keeps whichever progress is further along.
void Members::JoinClass(Json& child, const std::string& code) {
    Json place = FindClassPlace(code);
    if (place["childsId"] == child["childsId"]) return; // a repeated request: the first answer got lost
    RequireFree(place);
    if (child.contains("teacherId")) // otherwise the child would lose her place in that class
        throw Refusal{"doesNotExist", "This child is in a class already."};
    const auto progressOf = [](const Json& record) {
        return std::pair(record.value("currentLessonIndex", 0), record.value("currentTaskIndex", 0));
    };
    if (progressOf(place) > progressOf(child)) CopyProgress(child, place);
    if (child["settings"].empty()) child["settings"] = place["settings"];
    // The child's record and the pupil's become one, under the number by which the class knows the pupil.
    child.update(Pick(place, "userId childsClassCode teacherId teacherName sectionId"));
    std::erase_if(Items(data["children"]),
                  [&](const Json& other) { return other["childsId"] == place["childsId"]; });
}

int Members::NextId() {
    const int id = data["nextId"];
    data["nextId"] = id + 1;
    return id;
}

void Members::Save() {
    if (file.empty()) return;
    std::string text = data.dump(2);
    if (text == saved) return;
    create_directories(absolute(file).parent_path());
    const std::filesystem::path fresh = file.string() + ".new";
    std::ofstream stream(fresh);
    stream << text << std::flush;
    if (!stream) throw std::runtime_error("Cannot write " + fresh.string());
    stream.close();
    rename(fresh, file);
    saved = std::move(text);
}
