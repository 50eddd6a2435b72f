// Script: behaviour of an object, called once a frame and at the turns of its life.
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
    // Created and Enabled come first, see Component; then Started, once, before the first Frame.
    virtual void Started() {}
    virtual void FixedFrame() {}
    virtual void Frame() {}
    virtual void LateFrame() {} // sees what tweens and animators have moved, and may overrule it

    // Runs a routine, which ends with this script or when that is switched off.
    TaskHandle Start(Routine routine);
    void StopRoutines();
    // Calls the operation once after scaled seconds, unless the handle is stopped before.
    TaskHandle After(double seconds, std::function<void()> operation);

private:
    friend struct ScriptTurns;
    void BeginTurns() override;
    void EndTurns() override;

    std::vector<TaskHandle> routines;
    bool started = false;
};
