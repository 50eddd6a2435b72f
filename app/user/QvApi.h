// QvApi: calls to the member server. They never throw; the reply's envelope says whether they worked. Each
// tries once, for up to 30 seconds, and leaves retrying to the caller.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Task.h"
#include "engine/device/Device.h"

// A new family's answers from onboarding.
struct FtueSignupRequest {
    int avatarNumber = 0;
    std::string childsAge, childsGender, childsName;
    std::string childsGuid = NewGuid(); // stays the same if the request is retried
    std::string email;
    std::vector<ReadinessResponse> childsReadinessResponses;
    bool overrideTeacherAccount = false; // signs up even if a teacher uses the email address
    std::string grownupName, grownupAge, grownupRelation, childsClassCode;
    bool noEmail = false;
};

class QvApi {
    template <class T> using Reply = Task<QvApiResponse<T>>;

public:
    static std::string BaseAddress; // the member server's URL; ends in "/"
    // The production server, or the developers' own in development builds.
    static std::string DefaultAddress();

    // --- Families ---

    static Reply<FtueSignupResponse> FtueSignup(FtueSignupRequest family);
    // If the account doesn't know this device yet, the server sends an email with a link, and the reply has
    // the error UnvalidatedDevice.
    static Reply<GrownupLoginResponse> GrownupLogin(std::string email);
    static Reply<GrownupLoginResponse> GrownupLoginByHash(std::string loginHash);
    // Polled until the grown-up opens the link in the email.
    static Reply<GrownupLoginResponse> GrownupValidateDevice(std::string email);
    static Reply<EmptyResponse> UpdateGrownupProfile(std::string name, std::string email,
                                                     std::string relation);
    static Reply<ChildModel> AddChild(int avatarNumber, std::string childsAge, std::string childsGender,
                                      std::string childsName, std::string childsClassCode,
                                      std::string childsGuid = NewGuid());
    static Reply<EmptyResponse> ArchiveChild(std::string childsGuid);
    // Each code stands for a pupil's place in a class. Fails if a family's child already has that place.
    static Reply<ClassCodeChild> CheckClassCode(std::string childsClassCode);
    static Reply<UseClassCodeResponse> UseClassCode(std::string childsGuid, std::string childsClassCode);

    // --- Teachers ---

    // Fails unless it's a teacher's address. The error HasGrownup means that it's a parent's.
    static Reply<TeacherLoginResponse> TeacherEmailExists(std::string email);
    static Reply<TeacherLoginResponse> TeacherLogin(std::string email, std::string pin);
    static Reply<TeacherGetChildrenResponse> TeacherAdminGetChildren();
    static Reply<EmptyResponse> TeacherSetAvatar(int avatarNumber, int userId, std::string childsGuid);
    static Reply<ChildModel> TeacherSwitchChild(std::string childsGuid, int userId);

    // --- Families and teachers ---

    // For teachers, this only covers the pupil who's playing.
    static Reply<OpenAppSyncResponse> OpenAppSync();
    // Sends the child's progress along with the account's guides.
    static Reply<EmptyResponse> UpdateLessonProgress(std::shared_ptr<ChildModel> child);
    static Reply<EmptyResponse> UpdateGrownupGuideProgress(std::string childsId,
                                                           int unlockedGrownupGuidesMask,
                                                           int completedGrownupGuidesMask);
    static Reply<EmptyResponse> TeacherChildPlayedGame(std::string game, std::string childsGuid);
    static Reply<EmptyResponse> GrownupChildPlayedGame(std::string game, std::string childsGuid);
    static Reply<GrownupLoginResponse> SetGrownupSetting(std::string name, JsonValue value);
    static Reply<GrownupLoginResponse> SetChildSetting(std::string childsGuid, std::string name,
                                                       JsonValue value);
    static Reply<EmptyResponse> Analytics(std::string analyticsJson);
    static Reply<EmptyResponse> ContactSupport(std::string name, std::string email, std::string reason,
                                               std::string message);
};
