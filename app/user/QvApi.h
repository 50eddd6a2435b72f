// QvApi: everything that the member server can be asked. A call never throws; its envelope tells how it went.
// There is one attempt of at most 30 seconds; whoever calls decides whether to try again.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Task.h"
#include "engine/device/Device.h"

// The answers of a new family in onboarding.
struct FtueSignupRequest {
    int avatarNumber = 0;
    std::string childsAge, childsGender, childsName;
    std::string childsGuid = NewGuid(); // the same when it is asked again
    std::string email;
    std::vector<ReadinessResponse> childsReadinessResponses;
    bool overrideTeacherAccount = false;
    std::string grownupName, grownupAge, grownupRelation, childsClassCode;
    bool noEmail = false;
};

class QvApi {
    template <class T> using Reply = Task<QvApiResponse<T>>;

public:
    static std::string BaseAddress;  // where the member server is; ends in "/"
    static std::string OwnAddress(); // the server of families, or in a development build that of developers

    // --- Families ---

    static Reply<FtueSignupResponse> FtueSignup(FtueSignupRequest family);
    static Reply<GrownupLoginResponse> GrownupLogin(std::string email);
    static Reply<GrownupLoginResponse> GrownupLoginByHash(std::string loginHash);
    // Asked again and again, until the grown-up has opened the link in the mail.
    static Reply<GrownupLoginResponse> GrownupValidateDevice(std::string email);
    static Reply<EmptyResponse> UpdateGrownupProfile(std::string name, std::string email,
                                                     std::string relation);
    static Reply<ChildModel> AddChild(int avatarNumber, std::string childsAge, std::string childsGender,
                                      std::string childsName, std::string childsClassCode,
                                      std::string childsGuid = NewGuid());
    static Reply<EmptyResponse> ArchiveChild(std::string childsGuid);
    // Refused if a child has the place already.
    static Reply<ClassCodeChild> CheckClassCode(std::string childsClassCode);
    static Reply<UseClassCodeResponse> UseClassCode(std::string childsGuid, std::string childsClassCode);

    // --- Teachers ---

    static Reply<TeacherLoginResponse> TeacherEmailExists(std::string email);
    static Reply<TeacherLoginResponse> TeacherLogin(std::string email, std::string pin);
    static Reply<TeacherGetChildrenResponse> TeacherAdminGetChildren();
    static Reply<EmptyResponse> TeacherSetAvatar(int avatarNumber, int userId, std::string childsGuid);
    static Reply<ChildModel> TeacherSwitchChild(std::string childsGuid, int userId);

    // --- Both ---

    // For a teacher only the pupil who plays.
    static Reply<OpenAppSyncResponse> OpenAppSync();
    // How far the child is, with the account's guides.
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
