#include "engine/scene/Script.h"

#include "engine/base/Log.h"

#include <algorithm>

// The active scripts, in the order they were created. For those in a scene, that's the order of its file.
struct ScriptTurns {
    static void Join(Script& script) {
        const auto isBefore = [](uint64_t serial, const Turn& turn) { return serial < turn.serial; };
        const auto next = std::upper_bound(turns.begin(), turns.end(), script.serial, isBefore);
        turns.insert(next, {script.serial, &script});
    }
    static void Leave(Script& script) {
        std::erase_if(turns, [&](auto& turn) { return turn.serial == script.serial; });
    }

private:
    template <class F> static void ForEach(F callback) {
        // Scripts may come and go during the loop, so it uses a copy. The copy is static, to reuse its
        // memory: no callback ever leads to another loop.
        static std::vector<Turn> copy;
        copy = turns;
        for (auto& turn : copy) {
            Script* script = turn.script.Get();
            if (!script || script->stage != Component::Stage::Enabled) continue;
            try {
                callback(*script);
            } catch (...) { ReportCaughtError(); }
        }
        copy.clear();
    }
    template <class F> static void ForEachStarted(F callback) {
        ForEach([&](Script& script) {
            if (script.hasStarted) callback(script);
        });
    }

    static void Start() {
        ForEach([](Script& script) {
            if (script.hasStarted) return;
            script.hasStarted = true;
            script.Started();
        });
    }
    static void FixedFrame() {
        ForEachStarted([](Script& script) { script.FixedFrame(); });
    }
    static void Frame() {
        ForEachStarted([](Script& script) { script.Frame(); });
    }
    static void LateFrame() {
        ForEachStarted([](Script& script) { script.LateFrame(); });
    }
    static inline const StepHook hooks[] = {{Step::Started, &Start},
                                            {Step::Fixed, &FixedFrame},
                                            {Step::Frame, &Frame},
                                            {Step::LateFrame, &LateFrame}};

    struct Turn {
        uint64_t serial;
        Ref<Script> script;
    };
    static inline std::vector<Turn> turns;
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
