#include "engine/scene/Script.h"

#include "engine/base/Log.h"

#include <algorithm>

// The active scripts in scene file order, followed by those of objects created at run time.
struct ScriptTurns {
    static void Join(Script& script) {
        auto place = std::upper_bound(on.begin(), on.end(), script.serial,
                                      [](uint64_t serial, auto& other) { return serial < other.serial; });
        on.insert(place, {script.serial, &script});
    }
    static void Leave(Script& script) {
        std::erase_if(on, [&](auto& turn) { return turn.serial == script.serial; });
    }

    template <class F> static void ForEach(F callback) {
        static std::vector<Turn> now;
        now = on; // scripts may come and go during the loop
        for (auto& [serial, ref] : now)
            if (Script* script = ref.Get(); script && script->stage == Component::Stage::Enabled) {
                try {
                    callback(*script);
                } catch (...) { ReportCaughtError(); }
            }
        now.clear();
    }
    template <auto Callback> static void Turns() {
        ForEach([](Script& script) {
            if (script.started) (script.*Callback)();
        });
    }
    static void Start() {
        ForEach([](Script& script) {
            if (!std::exchange(script.started, true)) script.Started();
        });
    }

    static inline const StepHook hooks[] = {{Step::Started, &Start},
                                            {Step::Fixed, &Turns<&Script::FixedFrame>},
                                            {Step::Frame, &Turns<&Script::Frame>},
                                            {Step::LateFrame, &Turns<&Script::LateFrame>}};

    struct Turn {
        uint64_t serial;
        Ref<Script> script;
    };
    static inline std::vector<Turn> on;
};

const Messages& Script::Handlers() const {
    static const Messages none;
    return none;
}

TaskHandle Script::Start(Routine routine) {
    if (!IsActive()) {
        Log::Error("A routine cannot start on '{}', which is not active",
                   GetObject() ? GetObject()->name : "");
        return {};
    }
    std::erase_if(routines, [](const TaskHandle& other) { return other.IsOver(); });
    routine.BindTo(*this);
    routines.push_back(routine);
    routine.Start();
    return routine;
}

void Script::StopRoutines() {
    for (const TaskHandle& routine : std::exchange(routines, {})) routine.Stop();
}

static Routine CallAfter(double seconds, std::function<void()> operation) {
    co_await Seconds(seconds);
    operation();
}

TaskHandle Script::After(double seconds, std::function<void()> operation) {
    return Start(CallAfter(seconds, std::move(operation)));
}

void Script::BeginTurns() { ScriptTurns::Join(*this); }

void Script::EndTurns() {
    ScriptTurns::Leave(*this);
    StopRoutines();
}
