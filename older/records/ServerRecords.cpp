#include "older/records/ServerRecords.h"

#include "app/base/BuildInfo.h"
#include "app/base/HelpersAndExtensions.h"
#include "engine/device/Calendar.h"

#include <fmt/core.h>

#include <cmath>
#include <cstdio>

namespace {

// Reads "2019-03-21" or "3/21/2019", ignoring anything after it.
std::optional<Calendar::Date> ReadDate(const std::string& text) {
    int year = 0, month = 0, day = 0;
    if (std::sscanf(text.c_str(), "%4d-%2d-%2d", &year, &month, &day) != 3 &&
        std::sscanf(text.c_str(), "%2d/%2d/%4d", &month, &day, &year) != 3)
        return std::nullopt;
    const Calendar::Date date{std::chrono::year(year), std::chrono::month(unsigned(month)),
                              std::chrono::day(unsigned(day))};
    if (!date.ok() || date > Calendar::Today()) return std::nullopt;
    return date;
}

// In years, such as "4.5", or "3" if the date of birth can't be read.
std::string AgeOf(const ChildData& child) {
    using std::chrono::local_days;
    const auto birth = ReadDate(child.DateOfBirth);
    if (!birth) return "3";
    const auto days = (local_days(Calendar::Today()) - local_days(*birth)).count();
    const double years = double(days) / 365;
    return fmt::format("{}", std::round(years * 10) / 10);
}

} // namespace

std::string SignupResponse::ToString() const {
    return fmt::format("GrownupID: {}", grownupId) + (status.empty() ? "" : "\nSync: " + status);
}

MigrateGrownupRequest::MigrateGrownupRequest(const GrownupData& oldData,
                                             const std::vector<ChildData>& oldChildren,
                                             const std::string& device)
    : grownupGuid(oldData.GrownupGuid), emailAddr(oldData.EmailAddr), cohortId(oldData.CohortID),
      deviceType(BuildInfo::GetDeviceType()), timeZone(TimezoneHelper::TimeZoneAbbreviation()),
      utcOffset(TimezoneHelper::UtcOffset()), deviceId(device) {
    for (auto& old : oldChildren) {
        const bool isUnfinished =
            old.ChildsName.empty() || old.ChildsGender.empty() || old.DateOfBirth.empty();
        if (isUnfinished) continue;
        auto child = std::make_shared<ChildModel>();
        child->childsId = std::to_string(old.ChildID);
        child->childsName = old.ChildsName;
        child->childsGender = old.ChildsGender;
        child->childsAge = AgeOf(old);
        child->avatarNumber = old.AvatarNumber;
        child->SetCurrentLessonIndex(GetCurrentLessonIndex(old));
        children.push_back(child);
    }
}

int MigrateGrownupRequest::GetCurrentLessonIndex(const ChildData& legacyChild) {
    return std::max(legacyChild.Lesson + legacyChild.OnboardingLessonsPassed - 1, -1);
}

std::string MigrateGrownupRequest::ToString() const {
    std::vector<std::string> texts;
    for (auto& child : children) texts.push_back(child->ToString());
    return fmt::format("grownupGuid: {}\nemailAddr: {}\ncohortId: {}\ndeviceType: {}\ntimeZone: {}\n"
                       "utcOffset: {}\nchildren: {}",
                       grownupGuid, emailAddr, cohortId, deviceType, timeZone, utcOffset,
                       CollectionExtensions::ArrayToString(texts));
}

std::string SyncDataResponse::ToString() const {
    return "Email Addr: " + emailAddr + "\nEmail Status: " + emailStatus + "\n" + TextOf(children);
}

AddChildRequest::AddChildRequest(int grownup, const std::string& guid, const ChildModel& child,
                                 const std::string& device)
    : grownupId(grownup), grownupGuid(guid), childsId(child.childsId), childsGender(child.childsGender),
      childsAge(child.childsAge), childsName(child.childsName), avatarNumber(child.avatarNumber),
      childsClassCode(child.childsClassCode), childsReadinessResponses(child.readinessResponses),
      deviceId(device) {}

LessonProgressRequest::LessonProgressRequest(int grownup, const std::string& guid, const std::string& child,
                                             int lesson, int task, int placement, const std::string& device)
    : grownupId(grownup), grownupGuid(guid), childsId(child), currentLessonIndex(std::max(lesson, 0)),
      currentTaskIndex(std::max(task, 0)), placementLessonIndex(std::max(placement, 0)), deviceId(device) {}
