// Calendar: the local date and time, and month and time zone names.
#pragma once

#include "engine/base/Clock.h"

#include <string>

struct Calendar {
    using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;
    using Date = std::chrono::year_month_day;

    static LocalTime Now() { return Local(Clock::Now()); }
    static Date Today() { return Date(std::chrono::floor<std::chrono::days>(Now())); }
    static LocalTime Local(Clock::Moment moment);
    static std::chrono::seconds UtcOffset(Clock::Moment moment = Clock::Now());
    static Clock::Moment NextMidnight();

    // The long English name of the time zone at that moment: "Central European Summer Time".
    static std::string ZoneName(Clock::Moment moment = Clock::Now());
    static std::string SystemZone();                        // the system's own, for Device
    static std::string MonthName(std::chrono::month month); // in English, like the app
    // Six months after 31 August is the last day of February.
    static Date AddMonths(Date date, int months);
};
