// LogUtil: log entries that start with the part of the app they come from.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Log.h"

#include <fmt/format.h>
#include <vector>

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
    // Any type of value: a string, a number, a list, or nullptr.
    struct Value {
        std::string text;
        template <class T> Value(const T& value) {
            if constexpr (std::is_null_pointer_v<T>)
                text = "null";
            else if constexpr (std::ranges::range<T> && !std::is_convertible_v<T, std::string_view>)
                text = fmt::format("[{}]", fmt::join(value, ", "));
            else
                text = fmt::format("{}", value);
        }
    };
    // For example "book: Cats, pages: [1, 2]"
    static std::string FormatDictionaryAsString(const std::vector<std::pair<std::string, Value>>& values) {
        std::string text;
        for (auto& [name, value] : values) text += (text.empty() ? "" : ", ") + name + ": " + value.text;
        return text;
    }

private:
    static void Write(LogKind kind, const std::string& message, LogContext context) {
        ::Log::Write(kind, context == LogContext::Misc ? message : "[" + EnumName(context) + "]: " + message);
    }
};
