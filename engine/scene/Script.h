// Script: an object's behavior, called every frame and at each stage of the object's life.
//
//     class AppStart : public Script {
//         void Started() override { Begin().Forget(); }
//         Task<> Begin();
//     };
#pragma once

#include "engine/base/Routine.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Object.h"

class Script : public Component {
public:
    // Methods to call by name: `static const Messages all{{"OpenMsg", &Door::OpenMsg}}; return all;`
    virtual const Messages& Handlers() const;

protected:
    // Created and Enabled run first (see Component), then Started, once, before the first Frame.
    virtual void Started() {}
    virtual void FixedFrame() {}
    virtual void Frame() {}
    virtual void LateFrame() {} // runs after tweens and animators, so it can override them

    // Runs a routine, which stops when this script ends or is switched off.
    TaskHandle Start(Routine routine);
    void StopRoutines();
    // Calls the operation once, after this many scaled seconds, unless the handle is stopped first.
    TaskHandle After(double seconds, std::function<void()> operation);

private:
    friend struct ScriptTurns;
    void BeginTurns() override;
    void EndTurns() override;

    std::vector<TaskHandle> routines;
    bool hasStarted = false;
};
