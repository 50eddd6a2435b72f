// LogListener: receives log entries while it exists.
#pragma once

#include "engine/base/Log.h"

class LogListener {
public:
    explicit LogListener(std::function<void(LogKind, const std::string&)> handler)
        : id(Log::Written.Add(std::move(handler))) {}
    LogListener(const LogListener&) = delete;
    ~LogListener() { Log::Written.Remove(id); }

private:
    const HandlerId id;
};
