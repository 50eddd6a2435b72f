// Members: the families, teachers and pupils that the server knows, and what each call means for them.
#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <set>
#include <string>
#include <vector>

using Json = nlohmann::ordered_json;

// One call of the app: its path below "api/", its body, and who says to be calling.
struct Call {
    std::string path;
    Json body;
    std::string device;
    int grownupId = 0;
    int teacherId = 0;
    std::string pin;
    int curriculumVersion = 0;
    std::int64_t time = 0; // Unix seconds
};

struct Reply {
    int httpStatus = 200;
    Json body;
};

class Members {
public:
    // Without a file, nothing outlasts the process. Mail is handed its receiver and its text.
    Members(std::filesystem::path file, std::string url,
            std::function<void(const std::string&, const std::string&)> mail);

    Reply Answer(Call call);
    // A grown-up opens a mailed link: the device that asked for it may log in from now on. False for a link
    // that is unknown or used up.
    bool OpenLink(const std::string& token);

    // For a page of the web area. None for a device that isn't logged in; without an id, no child in
    // particular.
    std::optional<Json> FindChild(const std::string& device, int grownupId, const std::string& childsId);

    // As a school does it on the web.
    void MovePupil(const std::string& childsId, int teacherId);

    const Json& Data() const { return data; }
    // Analytics events in the order of their arrival, each once.
    const std::vector<Json>& Events() const { return events; }
    // Requests with other members than they should have, one a line with their names.
    const std::string& NotUnderstood() const { return notUnderstood; }

private:
    struct Refusal {
        std::string type;
        std::string message;
    };
    struct Link {
        int grownupId = 0;
        std::string device;
    };

    Json LogIn(const Call& call);
    Json SignUp(const Call& call);
    Json Sync(const Call& call);
    Json CompleteLesson(const Call& call);
    Json PlayGame(const Call& call);
    Json AddChild(const Call& call);
    Json ArchiveChild(const Call& call);
    Json UpdateChild(const Call& call);
    Json ResetChild(const Call& call);
    Json EditGrownup(const Call& call);
    Json SetGrownupSetting(const Call& call);
    Json SetChildSetting(const Call& call);
    Json CheckClassCode(const Call& call);
    Json UseClassCode(const Call& call);
    Json FindTeacher(const Call& call);
    Json LogInTeacher(const Call& call);
    Json ListClass(const Call& call);
    Json SwitchChild(const Call& call);
    Json ContactSupport(const Call& call);
    Json RecordEvent(const Call& call);

    // The caller's account and the child that the body names; both refuse a caller who may not see them.
    Json& Account(const Call& call);
    Json& Child(const Call& call);
    Json* WithEmail(const std::string& email, const char* idName);
    Json& WithClassCode(const std::string& code);
    static void RequireFree(const Json& place); // each code is for one child
    Json ChildrenOf(const Json& account) const;
    Json WithChildren(const Json& account) const;
    Json NewChild(const Call& call, int grownupId);
    void TakeIn(const Json& child);
    void SetEmail(Json& account, const std::string& email);
    void JoinClass(Json& child, const std::string& code);
    int NextId();
    void Save();

    std::filesystem::path file;
    std::string url;
    std::function<void(const std::string&, const std::string&)> mail;
    Json data;
    std::string saved;
    std::map<std::string, Link> links;
    std::vector<Json> events;
    std::set<std::string> eventIds;
    std::string notUnderstood;
};
