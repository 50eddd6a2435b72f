// LogUtil: log entries that begin with the part of the app that they come from.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Log.h"

#include <fmt/format.h>
#include <map>

ENUM(LogContext, UserData, Analytics, Notifications, FTUE, Books, Downloads, WebRequests, Rewards, MapPath,
     Misc, SceneManagement, LessonContent, PlacementAssessment, Attribution)

struct LogUtil {
    static void Log(const std::string& message, LogContext context = LogContext::Misc) {
        Write(LogKind::Info, message, context);
    }
    static void Warning(const std::string& message, LogContext context = LogContext::Misc) {
        Write(LogKind::Warning, message, context);
    }
    static void Error(const std::string& message, LogContext context = LogContext::Misc) {
        Write(LogKind::Error, message, context);
    }
    // "book: Cats, location: library", or for lists "pages: [1, 2]"
    template <class T> static std::string FormatDictionaryAsString(const std::map<std::string, T>& values) {
        std::string text;
        for (auto& [name, value] : values) text += (text.empty() ? "" : ", ") + name + ": " + TextOf(value);
        return text;
    }

private:
    template <class T> static std::string TextOf(const T& value) {
        if constexpr (std::ranges::range<T> && !std::is_convertible_v<T, std::string_view>)
            return fmt::format("[{}]", fmt::join(value, ", "));
        else
            return fmt::format("{}", value);
    }
    static void Write(LogKind kind, const std::string& message, LogContext context) {
        ::Log::Write(kind, context == LogContext::Misc ? message : "[" + EnumName(context) + "]: " + message);
    }
};
