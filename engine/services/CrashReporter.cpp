#include "engine/services/CrashReporter.h"

#include "engine/base/Log.h"

void CrashReporter::Notify(const std::string& name, const std::string& message, const Sections& sections) {
    std::string text = "Crash report: " + name + "\n" + message;
    for (auto& [section, values] : sections)
        for (auto& [key, value] : values) text += "\n" + section + "." + key + ": " + value;
    Log::Write(LogKind::Warning, text);
}
