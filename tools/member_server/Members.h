// Members: the families, teachers and pupils that the server knows, and how it answers calls about them.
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

// A call from the app: its path below "api/", its body, and the identity it claims.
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
    // Without a file, data is lost when the process ends. `mail` is called with the recipient and the text.
    Members(std::filesystem::path file, std::string url,
            std::function<void(const std::string&, const std::string&)> mail);

    Reply Answer(Call call);
    // Called when a grown-up opens an emailed link. The device that requested it may then log in. Returns
    // false if the link is unknown or already used.
    bool OpenLink(const std::string& token);

    // For a page in the web area. Returns nothing if the device isn't logged in or the family has no such
    // child, and an empty object if no child's id is given.
    std::optional<Json> FindChild(const std::string& device, int grownupId, const std::string& childsId);

    // Moves a pupil to another teacher, as schools can do on the web.
    void MovePupil(const std::string& childsId, int teacherId);

    const Json& Data() const { return data; }
    // Analytics events in order of arrival. Duplicates are left out, except for older events, which have no
    // id.
    const std::vector<Json>& Events() const { return events; }
    // Requests with an unknown path or the wrong members, one per line, with the members' names.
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

    struct Request; // how to answer the calls with a certain path
    static const Request* FindRequest(const std::string& path);

    Json LogIn(const Call& call);
    Json& LogInWithHash(const Call& call);
    Json& LogInWithEmail(const Call& call);
    Json SignUp(const Call& call);
    const Json* FindFamilyToComplete(const Call& call);
    Json NewFamily();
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

    // The caller's account, and the child named in the body. Both refuse callers without access.
    Json& Account(const Call& call);
    Json& Child(const Call& call);
    Json* FindAccount(const std::string& email, const char* idName);
    Json& FindClassPlace(const std::string& code);
    static void RequireFree(const Json& place); // each code is for only one child
    Json ChildrenOf(const Json& account) const;
    Json WithChildren(const Json& account) const; // without the login hash, which is secret
    Json NewChild(const Call& call, int grownupId);
    void StoreChild(const Json& child);     // replaces the child if the family already has it
    void StoreAccount(const Json& account); // replaces the account if it already exists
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
