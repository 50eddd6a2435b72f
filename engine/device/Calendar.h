// Calendar: the time of day where the device is, and the names that people give to it.
#pragma once

#include "engine/base/Clock.h"

#include <string>

struct Calendar {
    using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;
    using Date = std::chrono::year_month_day;

    static LocalTime Now() { return Local(Clock::Now()); }
    static Date Today() { return Date(std::chrono::floor<std::chrono::days>(Now())); }
    static LocalTime Local(Clock::Moment moment);
    static std::chrono::seconds Offset(Clock::Moment moment = Clock::Now()); // of the local time from UTC
    static Clock::Moment NextMidnight();

    // The long English name of the time that is kept then: "Central European Summer Time".
    static std::string ZoneName(Clock::Moment moment = Clock::Now());
    static std::string SystemZone();                        // as the system is set up, for the device
    static std::string MonthName(std::chrono::month month); // in English, as the app speaks
    // The last day of February, half a year after 31 August.
    static Date AddMonths(Date date, int months);
};
