// Steps for the app as a whole: its time, its scenes, its log.

#include "app/base/BuildInfo.h"
#include "app/shell/App.h"
#include "app/shell/LoadingScreenManager.h"
#include "app/shell/LoadingScreenSpawner.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/MainLoop.h"
#include "engine/device/SimulatedDevice.h"
#include "engine/draw/Display.h"
#include "engine/scene/Scenes.h"
#include "engine/services/RemoteSettings.h"
#include "engine/store/Files.h"
#include "tools/play/Steps.h"

#include <fmt/core.h>

#include <algorithm>

static std::vector<std::string> entries; // of the app's log, except those that a step has already found
static const HandlerId listening =
    Log::Written.Add([](LogKind, const std::string& text) { entries.push_back(text); });

static std::string Help(App&, PlayWords&) {
    std::string text;
    // `use` is a text such as "SECONDS - lets the app run".
    auto add = [&](const char* name, std::string_view use) {
        const size_t dash = use.find("- ");
        const std::string call = fmt::format("{} {}", name, use.substr(0, dash));
        text += fmt::format("{:<42} {}\n", call, use.substr(dash + 2));
    };
    for (const PlayStep& step : PlayStep::All()) {
        if (step.isFirstInFile && !text.empty()) text += '\n';
        add(step.name, step.use);
    }
    text += "\nwhat 'expect' and 'until' can look at, also after 'no':\n";
    for (const PlayFact& fact : PlayFact::All()) add(fact.name, fact.use);
    text.pop_back();
    return text;
}

static std::string Wait(App&, PlayWords& words) {
    RunFor(words.Number("seconds"));
    return "";
}

static std::optional<std::string> Differs(App& app, PlayWords& words) {
    bool absent = words.Skip("no");
    std::string name = words.Word("what to look at");
    for (const PlayFact& fact : PlayFact::All())
        if (fact.name == name) {
            auto difference = fact.differs(app, words);
            if (!absent) return difference;
            if (difference) return std::nullopt;
            return "it is there";
        }
    throw PlayError("there is no '" + name + "' to look at; 'help' lists them all");
}

static std::string Expect(App& app, PlayWords& words) {
    if (auto difference = Differs(app, words)) throw PlayError(*difference);
    return "";
}

// Gives up after 30 seconds of app time.
static std::string Until(App& app, PlayWords& words) {
    const PlayWords fact = words;
    const double end = Clock::UnscaledTime() + 30;
    while (true) {
        words = fact; // the previous check has used up the words
        auto difference = Differs(app, words);
        if (!difference) return "";
        if (Clock::UnscaledTime() > end) throw PlayError(*difference + ", after 30 s");
        MainLoop::RunFrame();
    }
}

static std::string Restart(App&, PlayWords&) {
    const SimulatedDevice device = SimulatedDevice::I();
    MainLoop::Close(); // also resets the device
    SimulatedDevice::I() = device;
    App::Begin("AppStart");
    return "";
}

static std::string LoadScene(App&, PlayWords& words) {
    std::string name = words.Word("a scene");
    auto load = Scenes::Load(name);
    WaitUntil([&] { return load.IsDone(); }, "the scene doesn't open");
    if (Scenes::Active()->name != name) throw PlayError("it did not load");
    return "";
}

static std::string Go(App&, PlayWords& words) {
    auto scene = words.Choice<SceneIndex>("a scene");
    auto variant =
        words.IsEmpty() ? LoadingScreenVariant::Default : words.Choice<LoadingScreenVariant>("a variant");
    Settle();
    LoadingScreenManager::I()->OpenScene(scene, variant);
    return "";
}

static std::string TakePicture(App&, PlayWords& words) {
    const std::string file = words.Word("a file");
    if (!words.Skip("early")) {
        Display::SavePicture(file);
        return "";
    }
    // SavePicture would wait for large pictures to load. This shows the screen without them.
    Display::Invalidate();
    Display::Draw();
    Display::Screen().Save(file);
    return "";
}

static std::string SetSize(App&, PlayWords& words) {
    float width = float(words.Number("a width")), height = float(words.Number("a height"));
    Display::Resize({width, height});
    MainLoop::RunFrame();
    return "";
}

static std::string SetTime(App&, PlayWords& words) {
    int year, month, dayOfMonth, hour = 0, minute = 0;
    std::string date = words.Word("a date"), time = words.IsEmpty() ? "0:00" : words.Word("a time");
    if (std::sscanf(date.c_str(), "%d-%d-%d", &year, &month, &dayOfMonth) != 3 ||
        std::sscanf(time.c_str(), "%d:%d", &hour, &minute) != 2)
        throw PlayError("expected a time like 2026-12-24 18:30");
    using namespace std::chrono;
    auto day = std::chrono::year(year) / month / dayOfMonth;
    if (!day.ok()) throw PlayError("there is no day " + date);
    Clock::SetNow(sys_days(day) + hours(hour) + minutes(minute));
    return "";
}

static std::string SetRemoteSettings(App&, PlayWords& words) {
    // Development builds use settings of their own, whose names begin with Dev_.
    const std::string prefix = BuildInfo::IsDevelopmentBuild() ? "Dev_" : "";
    std::map<std::string, JsonValue> settings;
    for (auto& [name, value] : FromJson<std::map<std::string, JsonValue>>(words.Word("settings")))
        settings.emplace(prefix + name, value);
    Files::Write(Files::DataFolder() / "RemoteSettings.json", ToJson(settings));
    // Neither of these has to wait, since the settings come from this file and not from a server.
    RemoteSettings::Fetch(/*maxAgeInSeconds*/ 0).Forget();
    RemoteSettings::Activate().Forget();
    return "";
}

static void Describe(const Ref<Object>& object, int depth, std::string& text) {
    std::string kinds;
    for (auto& component : object->GetAll<Component>()) kinds += " " + component->KindName();
    const std::string indent(size_t(depth) * 2, ' ');
    text += indent + object->name + kinds + (object->IsActiveSelf() ? "\n" : " (off)\n");
    for (auto& child : object->Children()) Describe(child, depth + 1, text);
}

static std::string PrintObjects(App&, PlayWords&) {
    std::string text;
    for (Scene* scene : Scenes::Loaded()) {
        text += scene->name + "\n";
        for (auto& root : scene->Roots()) Describe(root, 1, text);
    }
    return text;
}

static std::optional<std::string> SceneDiffers(App&, PlayWords& words) {
    std::string name = words.Word("a scene"), active = Scenes::Active()->name;
    if (active != name) return "the scene is '" + active + "'";
    if (LoadingScreenSpawner::I().IsLoadingScreenActive()) return "the loading screen covers it";
    return std::nullopt;
}

static std::optional<std::string> ObjectDiffers(App&, PlayWords& words) {
    std::string name = words.Word("a name");
    if (Scenes::FindObject(name)) return std::nullopt;
    std::string others;
    for (auto& root : Scenes::Active()->Roots()) others += (others.empty() ? "" : ", ") + root->name;
    return "there is no active object '" + name + "'; at the top there are " +
           (others.empty() ? "none" : others);
}

static std::optional<std::string> LogDiffers(App&, PlayWords& words) {
    const std::string part = words.Word("a part of an entry");
    const auto found = std::ranges::find_if(
        entries, [&](const std::string& entry) { return entry.find(part) != std::string::npos; });
    if (found == entries.end())
        return "no entry contains '" + part +
               "'; the last one says: " + (entries.empty() ? "nothing" : entries.back());
    entries.erase(found); // each entry is found only once, so the next check needs a new one
    return std::nullopt;
}

static std::optional<std::string> ErrorDiffers(App&, PlayWords& words) {
    const std::string part = words.IsEmpty() ? "" : words.Word("a part of the error");
    const bool wasLogged = LoggedErrors::Remove(part);
    return wasLogged ? std::nullopt : std::optional("no error contains '" + part + "'");
}

static const PlaySteps steps{
    {"help", "- lists all steps", &Help},
    {"wait", "SECONDS - lets the app run", &Wait},
    {"until", "FACT - lets the app run until it holds", &Until},
    {"expect", "FACT - fails if it does not hold", &Expect},
    {"restart", "- ends the app and starts it again, with what it has kept", &Restart},
    {"load", "SCENE - opens a scene in place of the others", &LoadScene},
    {"go", "SCENE [VARIANT] - changes the scene as the app does, behind the loading screen", &Go},
    {"size", "WIDTH HEIGHT - sets the size of the screen in pixels", &SetSize},
    {"time", "YYYY-MM-DD [HH:MM] - sets the time of day, in UTC", &SetTime},
    {"settings", "JSON - changes the remote settings: settings {\"FtueVersionA\":1}", &SetRemoteSettings},
    {"picture",
     "FILE.png [early] - saves what is on the screen; early doesn't wait for large pictures to load",
     &TakePicture},
    {"objects", "- prints the tree of the scene's objects", &PrintObjects},
};
static const PlayFacts facts{
    {"scene", "NAME - the active scene, with no loading screen over it", &SceneDiffers},
    {"object", "NAME - an active object with that name", &ObjectDiffers},
    {"log", "TEXT - an entry that contains the text; each is found only once", &LogDiffers},
    {"error", "[TEXT] - an error logged by the step before, which fails unless this comes next",
     &ErrorDiffers},
};
