#include "engine/device/Calendar.h"

#include "engine/device/Device.h"

#include <unicode/locid.h>
#include <unicode/timezone.h>

#include <memory>

using namespace std::chrono;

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
    std::string text;
    return name.toUTF8String(text);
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
