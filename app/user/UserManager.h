// UserManager: the signed-in grown-up, the children and their progress.
//
// A child's progress is saved here first, then sent to the member server. The next sync sends whatever the
// server has missed.
#pragma once

#include "app/user/AccountFile.h"
#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Task.h"

enum class NotifyGrownup;

class UserManager : public Kept {
public:
    static UserManager& Instance() { return Single<UserManager>(); }

    static inline Event<> UserUpdated;   // the account or its children have changed
    static inline Event<> UserSwitched;  // an existing account was logged in
    static inline Event<> ChildChanged;  // a different child is playing
    static inline Event<> ChildEquipped; // a child was chosen to play; raised before saving
    static inline Event<> LoggedIn;      // a family or teacher logged in or signed up
    static inline Event<> LoggingOut;    // raised while the account is still there
    static inline Event<> LoggedOut;

    // --- The account ---

    GrownupModel& Grownup() { return grownup; }
    bool IsTeacher() const { return grownup.teacherId > 0; }
    bool HasServerAccount() const {
        return IsTeacher() ? grownup.IsSignupCompleteTeacher() : grownup.IsSignupComplete();
    }
    // Call this after changing the account. False if the file couldn't be written last time; it's retried
    // until it works.
    bool SaveUser();
    static std::filesystem::path FilePath() { return AccountFile::Path(); }
    Asset<Picture> GetGrownupPinAvatar() const; // for a pin on the map

    // --- Children. Syncing doesn't replace the objects of children already in the account ---

    const ChildList& Children() const { return grownup.children; }
    ChildHandle CurrentChild() const; // the first one if none was chosen; empty if there are no children
    int CurrentChildIndex() const;    // -1 if no child was chosen
    ChildHandle GetChildById(const std::string& childsId) const;
    void EquipChild(const std::string& childsId); // makes this the current child
    // Call this with the server's latest list of pupils. A pupil whose place was taken over by a family has a
    // new childsId but the same userId. Everything this device keeps about the pupil moves to the new id.
    void RecognizePupils(const std::vector<TeacherChild>& pupils);
    // Call this once the server knows the child. Then call EquipChild to let it play.
    void AddChild(std::shared_ptr<ChildModel> child);
    // The server's reply, or nullopt if it wasn't contacted.
    Task<std::optional<QvApiResponse<EmptyResponse>>> DeleteChild(std::string childsId);

    // The next three say whether to offer the placement assessment, which may move the child ahead. Without
    // an id, they're about the current child.
    bool CanChildSkipAhead(const std::string& childsId = "") const;       // in lessons 2 to 5, unless placed
    bool CanChildSkipAheadTopBar(const std::string& childsId = "") const; // above the map: up to lesson 4
    bool IsPlacementAssessmentAvailable(const std::string& childsId = "") const;

    // --- Progress. Only kept in memory until sign-up is complete ---

    Task<> SetCurrentTaskIndex(int currentTaskIndex);
    Task<> SetLessonComplete(int lessonIndex, std::string childsId = "");
    Task<> PlaceChild(std::string childsId, int lessonNumber); // counted from 1; the child can start it today
    Task<> SetUnlockedGrownupGuideTasks(GuideSet taskTypes);   // replaces the unlocked guides
    Task<> SetGrownupGuideTasksComplete(GuideSet taskTypes);   // adds to those already read
    Task<> SetGrownupGuideTaskComplete(GrownupGuideTaskType taskType) {
        return SetGrownupGuideTasksComplete({taskType});
    }
    Task<> SetAllGrownupGuidesUnlocked();
    Task<> SetAllGrownupGuidesCompleted();

    // --- The member server ---

    // Merges the server's data, then sends what the server has missed. Returns Error without a server
    // account, Unknown if nothing was merged or a newer app version saved one of the children.
    Task<ResponseStatus> SyncUserWithServer();
    // Requests a parent's account by its loginHash. To log in, pass the reply to LoginHelper::LogInGrownup.
    static Task<QvApiResponse<GrownupLoginResponse>> LogInByHash(std::string loginHash);
    void LoginRemoteGrownup(SyncGuidResponse login);
    void LoginNewGrownup(const FtueSignupResponse& signup);
    void UpdateEmailAddress(const std::string& newEmail); // call after the server accepts it; doesn't save
    void Logout();

protected:
    void Initialize() override;

private:
    // Whether a newer app version saved one of the children.
    static bool IsAppUpdateRequired(const ChildList& children);
    static void AskForAppUpdate(); // on the map
    static int GenerateCohortId();

    void MakeNewAccount();
    void ReplaceChildren(ChildList children);
    void SetCurrentChild(const std::string& childsId);
    // MergeChildren and UpdateUser return the children whose latest progress the server doesn't have yet.
    ChildList MergeChildren(const ChildList& remote, NotifyGrownup notify);
    ChildList UpdateUser(const OpenAppSyncResponse& response);
    Task<QvApiResponse<OpenAppSyncResponse>> RequestSync();
    void HandleRefusedSync(const QvApiOutcome& response);
    void CompleteLogin(); // call this once the account has the login's data
    Task<> SendGuides();

    GrownupModel grownup;
};

inline UserManager& Users() { return UserManager::Instance(); }
inline ChildHandle Child() { return Users().CurrentChild(); } // may be empty
