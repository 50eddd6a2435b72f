// LogUtil: log entries that begin with the part of the app that they come from.
#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Log.h"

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
    // "book: Cats, location: library"
    static std::string FormatDictionaryAsString(const std::map<std::string, std::string>& values) {
        std::string text;
        for (auto& [name, value] : values) text += (text.empty() ? "" : ", ") + name + ": " + value;
        return text;
    }

private:
    static void Write(LogKind kind, const std::string& message, LogContext context) {
        ::Log::Write(kind, context == LogContext::Misc ? message : "[" + EnumName(context) + "]: " + message);
    }
};
