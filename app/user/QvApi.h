// QvApi: everything that the member server can be asked. A call never throws; its envelope tells how it went.
// There is one attempt of at most 30 seconds; whoever calls decides whether to try again.
#pragma once

#include "app/user/MemberRecords.h"
#include "app/user/QvApiResponse.h"
#include "engine/base/Task.h"
#include "engine/device/Device.h"

// What onboarding has learned of a new family.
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
    using Text = std::string;
    template <class T> using Reply = Task<QvApiResponse<T>>;

public:
    // Where the member server is; ends in "/". Release builds know the one that families use.
    static Text BaseAddress;

    // --- Families ---

    static Reply<FtueSignupResponse> FtueSignup(FtueSignupRequest family);
    static Reply<GrownupLoginResponse> GrownupLogin(Text email);
    static Reply<GrownupLoginResponse> GrownupLoginByHash(Text loginHash);
    // Asked again and again, until the grown-up has opened the link in the mail.
    static Reply<GrownupLoginResponse> GrownupValidateDevice(Text email);
    static Reply<EmptyResponse> UpdateGrownupProfile(Text name, Text email, Text relation);
    static Reply<ChildModel> AddChild(int avatarNumber, Text childsAge, Text childsGender, Text childsName,
                                      Text childsClassCode, Text childsGuid = NewGuid());
    static Reply<EmptyResponse> ArchiveChild(Text childsGuid);
    static Reply<ClassCodeChild> CheckClassCode(Text childsClassCode);
    static Reply<UseClassCodeResponse> UseClassCode(Text childsGuid, Text childsClassCode);

    // --- Teachers ---

    static Reply<TeacherLoginResponse> TeacherEmailExists(Text email);
    static Reply<TeacherLoginResponse> TeacherLogin(Text email, Text pin);
    static Reply<TeacherGetChildrenResponse> TeacherAdminGetChildren();
    static Reply<EmptyResponse> TeacherSetAvatar(int avatarNumber, int userId, Text childsGuid);
    static Reply<ChildModel> TeacherSwitchChild(Text childsGuid, int userId);

    // --- Both ---

    static Reply<OpenAppSyncResponse> OpenAppSync();
    // How far the child is, with the account's guides.
    static Reply<EmptyResponse> UpdateLessonProgress(std::shared_ptr<ChildModel> child);
    static Reply<EmptyResponse> UpdateGrownupGuideProgress(Text childsId, int unlockedGrownupGuidesMask,
                                                           int completedGrownupGuidesMask);
    static Reply<EmptyResponse> TeacherChildPlayedGame(Text game, Text childsGuid);
    static Reply<EmptyResponse> GrownupChildPlayedGame(Text game, Text childsGuid);
    static Reply<GrownupLoginResponse> SetGrownupSetting(Text name, JsonValue value);
    static Reply<GrownupLoginResponse> SetChildSetting(Text childsGuid, Text name, JsonValue value);
    static Reply<EmptyResponse> Analytics(Text analyticsJson);
    static Reply<EmptyResponse> ContactSupport(Text name, Text email, Text reason, Text message);
};
