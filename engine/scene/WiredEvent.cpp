#include "engine/scene/WiredEvent.h"

#include "engine/scene/Script.h"

#include <algorithm>

void WiredEvent::Raise() const {
    for (const Call& call : std::vector(calls)) // the calls may change the scene
        if (call.object) call.object->Send(call.message, call.argument);
    Event::Raise();
}

static std::string Written(const std::any& argument) {
    if (auto* text = std::any_cast<std::string>(&argument)) return "('" + *text + "')";
    if (auto* flag = std::any_cast<bool>(&argument)) return *flag ? "(true)" : "(false)";
    if (auto* number = std::any_cast<int>(&argument)) return "(" + std::to_string(*number) + ")";
    return "";
}

// An object without scripts may be part of a template whose copies add one.
static bool IsMisspelled(const std::string& message, const Object& object) {
    const auto scripts = object.GetAll<Script>();
    const auto hears = [&](const auto& script) { return script->Handlers().Find(message); };
    return !scripts.empty() && std::ranges::none_of(scripts, hears);
}

// Object names may contain spaces, so a call ends at the next "#".
void Field<WiredEvent>::Visit(Archive& archive, WiredEvent& event) {
    std::string text;
    if (!archive.IsReading())
        for (const WiredEvent::Call& call : event.calls)
            if (call.object)
                text += "#" + archive.NameOf(call.object.Get()) + "." + call.message +
                        Written(call.argument) + " ";
    archive.Value(text);
    if (!archive.IsReading()) return;
    event.calls.clear();
    if (!text.empty() && !text.starts_with('#'))
        return archive.Report("'" + text + "' names no object: #Name.Method");
    for (size_t begin = text.find('#'), end = 0; begin != text.npos; begin = end) {
        const size_t dot = text.find('.', begin);
        size_t close = text.find_first_of(" (", dot);
        if (dot == text.npos) return archive.Report("'" + text.substr(begin) + "' names no method");
        WiredEvent::Call call{dynamic_cast<Object*>(archive.Find(text.substr(begin + 1, dot - begin - 1))),
                              text.substr(dot + 1, std::min(close, text.size()) - dot - 1),
                              {}};
        if (call.object && IsMisspelled(call.message, *call.object))
            archive.Report("'" + call.object->name + "' has no method '" + call.message + "'");
        if (close != text.npos && text[close] == '(') {
            const bool isText = text.compare(close + 1, 1, "'") == 0;
            const size_t last = text.find(isText ? "')" : ")", close + 1 + isText);
            if (last == text.npos) return archive.Report("a bracket isn't closed in '" + text + "'");
            std::string argument = text.substr(close + 1 + isText, last - close - 1 - isText);
            int number = 0;
            if (isText)
                call.argument = argument;
            else if (argument == "true" || argument == "false")
                call.argument = argument == "true";
            else if (ParseNumber(argument, number))
                call.argument = number;
            else
                return archive.Report("'" + argument + "' isn't a number, true, false or 'text'");
            close = last;
        }
        event.calls.push_back(std::move(call));
        end = text.find('#', close);
    }
}
