#include "app/user/GrownupModel.h"

#include "app/base/LogUtil.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/store/Secrets.h"

#include <fmt/core.h>

#include <algorithm>

GrownupModel GrownupModel::New() {
    GrownupModel made;
    made.grownupId = -1; // not registered on the server
    made.grownupGuid = NewGuid();
    made.cohortId = 1; // UserManager::MakeNewAccount replaces it
    made.children.push_back(std::make_shared<ChildModel>());
    made.currentChildId = made.children.front()->childsId;
    return made;
}

bool GrownupModel::HasBouncedEmail() const { return LowerAscii(emailStatus) == InvalidEmailStatus; }

ChildHandle GrownupModel::GetChild(const std::string& childId) const {
    for (auto& child : children)
        if (child->childsId == childId) return child;
    if (!children.empty()) LogUtil::Error("No child with ID " + childId + " found", LogContext::UserData);
    return {};
}

bool GrownupModel::IsSignupComplete() const {
    const bool isRegistered = GrownupId() >= 0;
    const bool canLogInAgain = !emailAddr.empty() || IsDeviceAccount();
    return isRegistered && canLogInAgain && std::ranges::any_of(children, &ChildModel::IsCompleted);
}

std::string GrownupModel::ToString() const {
    return fmt::format("GrownupID: {}\nGrownupGUID: {}\nEmail Addr: {}\nEmail Status: {}\nCohort ID: {}\n"
                       "Current Child ID: {}\nGrownup Name: {}\nGrownup Age: {}\nGrownup Relation: {}\n"
                       "TeacherID: {}\n",
                       GrownupId(), Secrets::Fingerprint(grownupGuid), emailAddr, emailStatus, cohortId,
                       currentChildId, grownupName, grownupAge, grownupRelation, teacherId) +
           TextOf(children);
}

int GrownupModel::MaskOf(const GuideSet& guides) {
    int mask = 0;
    for (auto guide : guides) mask |= 1 << int(guide);
    return mask;
}

GuideSet GrownupModel::GuidesOf(int mask) {
    GuideSet guides;
    // Only a faulty file or reply has a negative number. As a mask, -1 would unlock all guides.
    if (mask < 0) return guides;
    for (auto& guide : NamesOf(GrownupGuideTaskType()).All()) {
        const int bit = 1 << guide.value;
        if ((mask & bit) != 0) guides.insert(GrownupGuideTaskType(guide.value));
    }
    return guides;
}

static void VisitCredential(Archive& archive, const char* name, std::string& credential) {
    std::string sealed;
    if (!archive.IsReading() && !credential.empty()) sealed = Secrets::Seal(credential);
    archive(name, sealed);
    if (archive.IsReading()) credential = Secrets::Open(sealed);
}

void GrownupModel::Fields(Archive& archive) {
    EACH_FIELD(archive, grownupGuid, emailAddr, emailStatus, cohortId, children, grownupName, grownupAge,
               grownupRelation, teacherId, teacherName, loginType, districtId, currentChildId);
    // The guides are stored as bit masks. Teachers have no grownupId, so the teacherId is stored as both.
    int id = GrownupId(), unlocked = UnlockedGrownupGuidesMask(), completed = CompletedGrownupGuidesMask();
    archive("grownupId", id);
    archive("unlockedGrownupGuides", unlocked);
    archive("completedGrownupGuides", completed);
    VisitCredential(archive, "loginHash", loginHash);
    VisitCredential(archive, "pin", pin);
    if (!archive.IsReading()) return;
    grownupId = id;
    SetUnlockedGrownupGuidesMask(unlocked);
    SetCompletedGrownupGuidesMask(completed);
}
