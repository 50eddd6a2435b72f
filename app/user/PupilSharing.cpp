#include "app/user/PupilSharing.h"

#include "app/user/ChildProgress.h"
#include "app/user/QvApi.h"
#include "app/user/SameAccount.h"
#include "app/user/UnsyncedDataPersistence.h"
#include "app/user/UserManager.h"

#include <algorithm>

using Unsynced = UnsyncedDataPersistence;

static bool IsNewsForServer(const ChildModel& pupil) {
    return pupil.IsNewsForServer() || ExtraUserData::IsNewsForServer(pupil.childsId);
}

// Earlier versions haven't kept whose pupils the absent ones are. Of those who are in none of the teacher's
// classes any more, only what the server has missed is kept.
static void SortOutAbsent(const std::vector<TeacherChild>& listed) {
    const int teacherId = Users().Grownup().teacherId;
    std::set<std::string> ids;
    for (auto& pupil : listed) {
        ids.insert(pupil.childsId);
        ids.insert(pupil.earlierChildsIds.begin(), pupil.earlierChildsIds.end());
    }
    for (auto& absent : Unsynced::GetProgressOfAllAbsent()) {
        const bool isListed = ids.contains(absent->childsId);
        if (isListed && absent->teacherId == 0)
            Unsynced::SetTeacherOfAbsent(absent->childsId, teacherId);
        else if (!isListed && absent->teacherId == teacherId && !IsNewsForServer(*absent))
            Unsynced::ForgetAbsent(absent->childsId);
    }
}

static bool IsFurtherHere(const TeacherChild& pupil) {
    const auto here = Unsynced::GetProgressOfAbsent(pupil.childsId);
    return here && here->Place() > LessonPlace{pupil.currentLessonIndex, pupil.currentTaskIndex.value_or(0)};
}
// What was done under the id before can only be told under the new one.
static bool HasOtherId(const TeacherChild& pupil) {
    return std::ranges::any_of(pupil.earlierChildsIds,
                               [](auto& id) { return Unsynced::GetProgressOfAbsent(id) != nullptr; });
}

Task<> PupilSharing::TellOfListed(const std::vector<TeacherChild>& listed) {
    for (auto& pupil : listed) absentFromClass.erase(pupil.childsId);
    SortOutAbsent(listed);
    std::vector<std::string> pupils = FindMissed();
    for (auto& pupil : listed)
        if ((Users().GetChildById(pupil.childsId) || IsFurtherHere(pupil) || HasOtherId(pupil)) &&
            std::ranges::count(pupils, pupil.childsId) == 0)
            pupils.push_back(pupil.childsId);
    return TellUntilAllIsKnown(std::move(pupils));
}

std::vector<std::string> PupilSharing::FindMissed() const {
    std::vector<std::string> missed;
    ChildList pupils = Users().Children();
    for (auto& absent : Unsynced::GetProgressOfAllAbsent())
        if (Users().IsTeacher() && absent->teacherId == Users().Grownup().teacherId &&
            !Users().GetChildById(absent->childsId))
            pupils.push_back(absent);
    for (auto& pupil : pupils)
        if (IsNewsForServer(*pupil) && !pupil->IsOfNewerApp() && !absentFromClass.contains(pupil->childsId))
            missed.push_back(pupil->childsId);
    return missed;
}

Task<> PupilSharing::TellWhatWasMissed() {
    if (Users().IsTeacher()) co_await TellUntilAllIsKnown(FindMissed());
}

// Pauses longer and longer, since the server may be away for days.
Task<> PupilSharing::TellUntilAllIsKnown(std::vector<std::string> childsIds) {
    static constexpr double FirstPause = 10'000, LongestPause = 600'000; // milliseconds
    const CancellationToken token = telling.Renew();
    const SameAccount account;
    const auto isOver = [&] { return token.IsCancelled() || !account; };
    for (double pause = FirstPause; !childsIds.empty(); pause = std::min(2 * pause, LongestPause)) {
        for (auto& id : childsIds) {
            const auto pupil = co_await BringTogether(id);
            if (isOver()) co_return;
            if (pupil) PupilShared(*pupil);
        }
        if (FindMissed().empty()) co_return;
        co_await Delay(pause);
        if (isOver()) co_return;
        childsIds = FindMissed();
    }
}

void PupilSharing::StopIfPinIsRefused(const QvApiOutcome& response) {
    if (response.IsPinRefused()) telling.Cancel();
}

static LessonPath KnownPath(const std::string& childsId) {
    const auto absent = Unsynced::GetProgressOfAbsent(childsId);
    return absent ? absent->pathOnServer : LessonPath();
}

// Gives the pupil as the server and this device know it then. None if the server doesn't tell, or if the
// pupil was chosen meanwhile.
Task<ChildHandle> PupilSharing::BringTogether(std::string childsId) {
    const SameAccount account;
    if (Users().GetChildById(childsId)) co_await Users().SyncUserWithServer();
    if (const auto playing = Users().GetChildById(childsId)) co_return playing;
    if (!account) co_return {};

    const LessonPath known = KnownPath(childsId);
    const auto response = co_await QvApi::OpenAppSync(childsId);
    StopIfPinIsRefused(response);
    if (response.ContainsError(ResponseError::DoesNotExist)) WaitUntilListed(childsId);
    // A pupil who was chosen meanwhile has brought the progress along, and the answer may be older.
    const bool wasChosen = Users().GetChildById(childsId) || KnownPath(childsId) != known;
    if (!account || wasChosen || !response.data) co_return {};
    for (auto& child : response.data->children) {
        const auto here = Unsynced::GetProgressOfAbsent(childsId);
        if (child->childsId != childsId || child->IsOfNewerApp() || (here && here->IsOfNewerApp())) continue;
        const bool isNews = ChildProgress::Merge(*child, here, false);
        Unsynced::SetProgressOfAbsent(*child);
        if (isNews) {
            co_await ChildProgress::Send({child});
            if (!account) co_return {}; // the levels of games are at hand only as long as the account is open
            const auto latest = Unsynced::GetProgressOfAbsent(childsId); // may have played meanwhile
            if (latest && latest->Path() == child->Path()) Unsynced::SetProgressOfAbsent(*child);
        }
        co_await ExtraUserData::ReconcileAsync(*response.data);
        co_return child;
    }
    co_return {};
}
