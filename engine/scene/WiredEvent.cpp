#include "engine/scene/WiredEvent.h"

#include "engine/scene/Script.h"

#include <algorithm>

void WiredEvent::Raise() const {
    for (const Call& call : std::vector(calls)) // the calls may change the scene
        if (call.object) call.object->Send(call.message, call.argument);
    Event::Raise();
}

static std::string ArgumentText(const std::any& argument) {
    if (auto* text = std::any_cast<std::string>(&argument)) return "('" + *text + "')";
    if (auto* flag = std::any_cast<bool>(&argument)) return *flag ? "(true)" : "(false)";
    if (auto* number = std::any_cast<int>(&argument)) return "(" + std::to_string(*number) + ")";
    return "";
}

// Returns an empty value if the text is neither true, false nor a whole number.
static std::any ParseFlagOrNumber(const std::string& text) {
    if (text == "true") return true;
    if (text == "false") return false;
    int number = 0;
    if (ParseNumber(text, number)) return number;
    return {};
}

namespace {
struct Argument {
    std::any value;
    size_t closingBracket; // its index in the text
};
} // namespace

// Reads the argument after an opening bracket, as in "#Bell.RingMsg(3)" or "#Bell.RingMsg('twice')". If the
// argument is wrong, reports that and returns nothing.
static std::optional<Argument> ReadArgument(const std::string& text, size_t bracket, Archive& archive) {
    const bool isQuoted = text[bracket + 1] == '\'';
    const size_t begin = isQuoted ? bracket + 2 : bracket + 1;
    const size_t end = text.find(isQuoted ? "')" : ")", begin); // where the content ends
    if (end == text.npos) {
        archive.Report("a bracket isn't closed in '" + text + "'");
        return {};
    }
    const std::string content = text.substr(begin, end - begin);
    if (isQuoted) return Argument{.value = content, .closingBracket = end + 1};
    const std::any value = ParseFlagOrNumber(content);
    if (value.has_value()) return Argument{.value = value, .closingBracket = end};
    archive.Report("'" + content + "' isn't a number, true, false or 'text'");
    return {};
}

// Objects without scripts aren't checked: they may be part of a template whose copies add a script.
static bool IsMisspelled(const std::string& message, const Object& object) {
    const auto scripts = object.GetAll<Script>();
    const auto handlesMessage = [&](const auto& script) { return script->Handlers().Find(message); };
    return !scripts.empty() && std::ranges::none_of(scripts, handlesMessage);
}

void Field<WiredEvent>::Visit(Archive& archive, WiredEvent& event) {
    if (archive.IsReading())
        Read(archive, event);
    else
        Write(archive, event);
}

void Field<WiredEvent>::Write(Archive& archive, const WiredEvent& event) {
    std::string text;
    for (const WiredEvent::Call& call : event.calls)
        if (call.object)
            text += "#" + archive.NameOf(call.object.Get()) + "." + call.message +
                    ArgumentText(call.argument) + " ";
    archive.Value(text);
}

void Field<WiredEvent>::Read(Archive& archive, WiredEvent& event) {
    std::string text;
    archive.Value(text);
    event.calls.clear();
    if (!text.empty() && !text.starts_with('#'))
        return archive.Report("'" + text + "' names no object: #Name.Method");
    // Object names may contain spaces, so only "#" separates calls.
    size_t begin = text.find('#');
    while (begin != text.npos) {
        const std::optional<size_t> end = ReadCall(text, begin, archive, event);
        if (!end) return;
        begin = text.find('#', *end);
    }
}

// Reads a call such as "#Lesson Panel.StartTaskMsg(3)" and returns where it ends.
std::optional<size_t> Field<WiredEvent>::ReadCall(const std::string& text, size_t begin, Archive& archive,
                                                  WiredEvent& event) {
    const size_t nameBegin = begin + 1; // after the "#"
    const size_t dot = text.find('.', begin);
    if (dot == text.npos) {
        archive.Report("'" + text.substr(begin) + "' names no method");
        return {};
    }
    const size_t methodEnd = std::min(text.find_first_of(" (", dot), text.size());
    const std::string objectName = text.substr(nameBegin, dot - nameBegin);
    const std::string method = text.substr(dot + 1, methodEnd - dot - 1);

    WiredEvent::Call call{.object = dynamic_cast<Object*>(archive.Find(objectName)), .message = method};
    if (call.object && IsMisspelled(method, *call.object))
        archive.Report("'" + call.object->name + "' has no method '" + method + "'");

    size_t end = methodEnd;
    const bool hasArgument = methodEnd < text.size() && text[methodEnd] == '(';
    if (hasArgument) {
        const std::optional<Argument> argument = ReadArgument(text, methodEnd, archive);
        if (!argument) return {};
        call.argument = argument->value;
        end = argument->closingBracket;
    }
    event.calls.push_back(std::move(call));
    return end;
}
