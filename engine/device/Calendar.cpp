#include "engine/device/Calendar.h"

#include "engine/device/Device.h"

#include <fmt/format.h>
#include <unicode/locid.h>
#include <unicode/timezone.h>

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <memory>

using namespace std::chrono;

static std::string Utf8(const icu::UnicodeString& name) {
    std::string text;
    return name.toUTF8String(text);
}

static std::unique_ptr<icu::TimeZone> Zone() {
    return std::unique_ptr<icu::TimeZone>(icu::TimeZone::createTimeZone(Device::I().TimeZone().c_str()));
}

struct Offsets {
    int32_t standard = 0, summer = 0; // in milliseconds
};
static Offsets OffsetsAt(double unixMilliseconds, bool isLocal) {
    Offsets offsets;
    UErrorCode status = U_ZERO_ERROR;
    Zone()->getOffset(unixMilliseconds, isLocal, offsets.standard, offsets.summer, status);
    return offsets;
}

Calendar::LocalTime Calendar::Local(Clock::Moment moment) {
    return LocalTime(moment.time_since_epoch() + Offset(moment));
}

seconds Calendar::Offset(Clock::Moment moment) {
    Offsets at = OffsetsAt(double(moment.time_since_epoch().count()), false);
    return seconds((at.standard + at.summer) / 1000);
}

Clock::Moment Calendar::NextMidnight() {
    milliseconds local = (floor<days>(Now()) + days(1)).time_since_epoch();
    Offsets then = OffsetsAt(double(local.count()), true);
    return Clock::Moment(local - milliseconds(then.standard + then.summer));
}

std::string Calendar::ZoneName(Clock::Moment moment) {
    bool isSummer = OffsetsAt(double(moment.time_since_epoch().count()), false).summer != 0;
    icu::UnicodeString name;
    Zone()->getDisplayName(isSummer, icu::TimeZone::LONG, icu::Locale::getEnglish(), name);
    return Utf8(name);
}

std::string Calendar::MonthName(month month) {
    static constexpr const char* names[] = {"January",   "February", "March",    "April",
                                            "May",       "June",     "July",     "August",
                                            "September", "October",  "November", "December"};
    return names[unsigned(month) - 1];
}

Calendar::Date Calendar::AddMonths(Date date, int count) {
    Date moved = date + months(count);
    return moved.ok() ? moved : Date(moved.year() / moved.month() / last);
}

// TZ may also be the path of a zone file, or of a link to one.
static std::string ZoneOfFile() {
    const char* setting = std::getenv("TZ");
    if (!setting) return "";
    std::error_code failed;
    const std::string file = std::filesystem::canonical(setting + (*setting == ':' ? 1 : 0), failed);
    static constexpr std::string_view Folder = "/zoneinfo/";
    const size_t at = file.find(Folder);
    return at == std::string::npos ? "" : file.substr(at + Folder.size());
}

static std::string HostZone() {
    if (std::string name = ZoneOfFile(); !name.empty()) return name;
    icu::UnicodeString name;
    std::unique_ptr<icu::TimeZone>(icu::TimeZone::detectHostTimeZone())->getID(name);
    const std::unique_ptr<icu::TimeZone> zone(
        icu::TimeZone::createTimeZone(name)); // GMT if there's no such name
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    int32_t standard = 0, summer = 0;
    UErrorCode status = U_ZERO_ERROR;
    zone->getOffset(double(now) * 1000, false, standard, summer, status);
    if ((standard + summer) / 1000 == local.tm_gmtoff) return Utf8(name);
    const long minutes = std::abs(local.tm_gmtoff) / 60;
    return fmt::format("GMT{}{:02}:{:02}", local.tm_gmtoff < 0 ? '-' : '+', minutes / 60, minutes % 60);
}

std::string Calendar::SystemZone() {
    static constexpr int SecondsUntilAskedAgain = 60; // people may travel with the app open
    static std::string zone;
    static int64_t asked = 0;
    if (std::abs(Clock::UnixSeconds() - asked) >= SecondsUntilAskedAgain) {
        asked = Clock::UnixSeconds();
        zone = HostZone();
    }
    return zone;
}
