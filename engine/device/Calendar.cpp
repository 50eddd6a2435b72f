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

// How far a zone's local time is ahead of UTC.
struct ZoneOffset {
    milliseconds standard, summer;
    milliseconds Total() const { return standard + summer; }
};

enum class TimeKind { Utc, Local };

static ZoneOffset OffsetAt(const icu::TimeZone& zone, milliseconds time, TimeKind kind) {
    int32_t standard = 0, summer = 0;
    UErrorCode status = U_ZERO_ERROR;
    zone.getOffset(double(time.count()), kind == TimeKind::Local, standard, summer, status);
    return {milliseconds(standard), milliseconds(summer)};
}

Calendar::LocalTime Calendar::Local(Clock::Moment moment) {
    return LocalTime(moment.time_since_epoch() + UtcOffset(moment));
}

seconds Calendar::UtcOffset(Clock::Moment moment) {
    const ZoneOffset offset = OffsetAt(*Zone(), moment.time_since_epoch(), TimeKind::Utc);
    return duration_cast<seconds>(offset.Total());
}

Clock::Moment Calendar::NextMidnight() {
    const LocalTime midnight = floor<days>(Now()) + days(1);
    const milliseconds localTime = midnight.time_since_epoch();
    return Clock::Moment(localTime - OffsetAt(*Zone(), localTime, TimeKind::Local).Total());
}

std::string Calendar::ZoneName(Clock::Moment moment) {
    const ZoneOffset offset = OffsetAt(*Zone(), moment.time_since_epoch(), TimeKind::Utc);
    const bool isSummer = offset.summer != 0ms;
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
    const Date moved = date + months(count);
    if (moved.ok()) return moved;
    return moved.year() / moved.month() / last; // the month has no such day
}

// TZ may also be the path of a zone file, or of a link to one: "/usr/share/zoneinfo/Europe/Berlin".
static std::string ZoneFromFilePath() {
    const char* setting = std::getenv("TZ");
    if (!setting) return "";
    std::string_view path = setting;
    if (path.starts_with(':')) path.remove_prefix(1);
    std::error_code error;
    const std::string file = std::filesystem::canonical(path, error); // empty if it isn't a path

    static constexpr std::string_view Folder = "/zoneinfo/";
    const size_t folderBegin = file.find(Folder);
    if (folderBegin == std::string::npos) return "";
    return file.substr(folderBegin + Folder.size());
}

static seconds SystemOffset(std::time_t time) {
    std::tm local{};
    localtime_r(&time, &local);
    return seconds(local.tm_gmtoff);
}

// A zone without a place, such as "GMT-03:30".
static std::string ZoneWithOffset(seconds offset) {
    const char sign = offset < 0s ? '-' : '+';
    const long totalMinutes = abs(offset) / 1min;
    return fmt::format("GMT{}{:02}:{:02}", sign, totalMinutes / 60, totalMinutes % 60);
}

static std::string DetectZone() {
    const std::string fileZone = ZoneFromFilePath();
    if (!fileZone.empty()) return fileZone;

    const std::unique_ptr<icu::TimeZone> systemZone(icu::TimeZone::detectHostTimeZone());
    icu::UnicodeString name;
    systemZone->getID(name);
    // createTimeZone returns GMT for an unknown name. So if the offset is wrong, the name is, too.
    const std::unique_ptr<icu::TimeZone> namedZone(icu::TimeZone::createTimeZone(name));
    const std::time_t time = std::time(nullptr);
    const ZoneOffset namedOffset = OffsetAt(*namedZone, seconds(time), TimeKind::Utc);
    const seconds systemOffset = SystemOffset(time);
    const bool isNameRight = duration_cast<seconds>(namedOffset.Total()) == systemOffset;
    return isNameRight ? Utf8(name) : ZoneWithOffset(systemOffset);
}

std::string Calendar::SystemZone() {
    static constexpr int CacheSeconds = 60; // people may travel with the app open
    static std::string cachedZone;
    static int64_t cacheTime = 0;
    const int64_t time = Clock::UnixSeconds();
    const int64_t cacheAge = std::abs(time - cacheTime); // the clock may have been set back
    if (cacheAge >= CacheSeconds) {
        cacheTime = time;
        cachedZone = DetectZone();
    }
    return cachedZone;
}
