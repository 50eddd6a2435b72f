// Log: four kinds of entries, written in every build with their text unchanged.
#pragma once

#include "engine/base/Event.h"

#include <fmt/core.h>

#include <string>

enum class LogKind { Info, Warning, Error, Exception };

class Log {
public:
    template <class... A> static void Info(fmt::format_string<A...> text, A&&... values) {
        Write(LogKind::Info, fmt::format(text, std::forward<A>(values)...));
    }
    template <class... A> static void Warning(fmt::format_string<A...> text, A&&... values) {
        Write(LogKind::Warning, fmt::format(text, std::forward<A>(values)...));
    }
    template <class... A> static void Error(fmt::format_string<A...> text, A&&... values) {
        Write(LogKind::Error, fmt::format(text, std::forward<A>(values)...));
    }
    static void Write(LogKind kind, const std::string& text);
    // An entry as readable text, with the time since startup.
    static std::string Line(LogKind kind, const std::string& text);

    // Every entry, for crash reports and tests. Handlers can log, too.
    static inline Event<LogKind, const std::string&> Written;
    // Raised for uncaught errors in callbacks and tasks, after they've been logged.
    static inline Event<const std::string&> Unhandled;
    // Whether entries also go to standard error.
    static inline bool echo = true;
};
