// UserManager: the signed-in grown-up and the children with every step of their progress.
//
// A child's progress is saved here first. Then the member server is told; what it missed, it gets with the
// next sync.
#pragma once

#include "app/user/AccountFile.h"
#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Task.h"

class UserManager : public Kept {
public:
    static UserManager& Instance() { return Single<UserManager>(); }

    static inline Event<> UserUpdated;   // the account or its children have changed
    static inline Event<> UserSwitched;  // another account was logged in from the server
    static inline Event<> ChildChanged;  // another child plays
    static inline Event<> ChildEquipped; // somebody has chosen who plays; just before it is saved
    static inline Event<> LoggedIn;      // a family or teacher, from a login or a sign-up
    static inline Event<> LoggingOut;    // the account is still there
    static inline Event<> LoggedOut;

    // --- The account ---

    GrownupModel& Grownup() { return grownup; }
    bool IsTeacher() const { return grownup.teacherId > 0; }
    bool HasServerAccount() const {
        return IsTeacher() ? grownup.IsSignupCompleteTeacher() : grownup.IsSignupComplete();
    }
    // Code that changes the account calls SaveUser afterwards. False if the last attempt to write the file
    // has failed; that is tried again until it works.
    bool SaveUser();
    static std::filesystem::path FilePath() { return AccountFile::Path(); }
    Asset<Picture> GetGrownupPinAvatar() const;

    // --- Children. Each keeps its object as long as it is in the account, whatever a sync brings ---

    const ChildList& Children() const { return grownup.children; }
    ChildHandle CurrentChild() const; // none without children
    int CurrentChildIndex() const;    // -1 if nobody was chosen
    ChildHandle GetChildById(const std::string& childId) const;
    void EquipChild(const std::string& childId); // this child plays from now on
    // Called with the pupils as the server has just listed them. When a family takes the place of one of
    // them, she gets its childsId, and keeps the userId. All that this device has kept of her goes by the new
    // id from then on.
    void RecognisePupils(const std::vector<TeacherChild>& pupils);
    // Called once the server knows the child; EquipChild lets it play.
    void AddChild(std::shared_ptr<ChildModel> child);
    // The server's reply, or none if it was not asked.
    Task<std::optional<QvApiResponse<EmptyResponse>>> DeleteChild(std::string childId);

    // The current child, if no id is given.
    bool
    CanChildSkipAhead(const std::string& childsId = "") const; // in its first lessons, unless it was placed
    bool
    CanChildSkipAheadTopBar(const std::string& childsId = "") const; // offered above the map, one lesson less
    bool IsPlacementAssessmentAvailable(const std::string& childsId = "") const;

    // --- Progress. Kept in memory alone until the sign-up is complete ---

    Task<> SetCurrentTaskIndex(int currentTaskIndex);
    Task<> SetLessonComplete(int lessonIndex, std::string childId = "");
    Task<> PlaceChild(std::string childId, int lessonNumber); // from 1; the child begins there, today
    Task<> SetUnlockedGrownupGuideTasks(GuideSet taskTypes);
    Task<> SetGrownupGuideTasksComplete(GuideSet taskTypes);
    Task<> SetGrownupGuideTaskComplete(GrownupGuideTaskType taskType) {
        return SetGrownupGuideTasksComplete({taskType});
    }
    Task<> SetAllGrownupGuidesUnlocked();
    Task<> SetAllGrownupGuidesCompleted();

    // --- The member server ---

    // First this device listens, then it tells what the server has missed. ResponseStatus::Error without an
    // account on the server, Unknown if nothing was taken over.
    Task<ResponseStatus> SyncUserWithServer();
    // By the hash that comes with every parent's account.
    static Task<QvApiResponse<GrownupLoginResponse>> LogInByHash(std::string loginHash);
    void LoginRemoteGrownup(SyncGuidResponse login);
    void LoginNewGrownup(const FtueSignupResponse& signup);
    void UpdateEmailAddress(const std::string& newEmail); // after the server has taken it; does not save
    void Logout();

protected:
    void Initialize() override;

private:
    // Has the map ask for an update if a newer app has saved one of the children. True if so.
    static bool AskForAppUpdate(const ChildList& children);
    static int GenerateCohortId();

    void MakeNewAccount();
    void ReplaceChildren(ChildList children);
    void SetCurrentChild(const std::string& childId);
    // These two give the children of whom the server has missed something.
    ChildList TakeChildren(const ChildList& remote, bool tellGrownup);
    ChildList UpdateUser(const OpenAppSyncResponse& response);
    Task<QvApiResponse<OpenAppSyncResponse>> AskServer();
    void SyncWasRefused(const QvApiOutcome& response);
    void RememberLogin();
    Task<> ShareGuides();

    GrownupModel grownup;
};

// For all who ask often.
inline UserManager& Users() { return UserManager::Instance(); }
inline ChildHandle Child() { return Users().CurrentChild(); } // who plays; none without children
