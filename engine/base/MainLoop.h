// MainLoop: one thread, one frame after the other, each in the same steps.
#pragma once

#include "engine/base/Event.h"

#include <functional>

enum class Step {
    Outside,    // between frames
    Window,     // what the system and the window tell
    Sound,      // is mixed
    Input,      // the touch list, then pointer events; left out while nobody can see the window
    Films,      // go on
    Replies,    // what the network and other threads have brought
    Started,    // scripts created since the last frame
    Tasks,      // tasks whose wait is over
    Fixed,      // none or more times: fixed callbacks, then physics
    Frame,      // scripts
    Routines,   // routines whose wait is over
    Motion,     // tweens and animators
    LateFrame,  // scripts, which may overrule what has moved
    Layout,     // styles, transitions, layout, element schedulers
    Textures,   // textures drawn by documents and cameras
    Draw,       // cameras, then documents over them
    EndOfFrame, // routines that wait for it
    Cleanup,    // the memory of destroyed objects, then a loaded scene in place of the old one
    Close,      // once, as the app ends
};

class MainLoop {
public:
    static void RunFrame();
    // Runs frames until somebody asks to quit.
    static void Run();
    static void Quit() { quitting = true; }
    // Ends all tasks that wait and empties the singletons. A new run may follow.
    static void Close();
    static bool IsClosing() { return closing; }

    static Step CurrentStep() { return step; }
    // How far this frame lies behind the last fixed step, on the way to the next one: 0 to 1.
    static float ShareOfFixedStep();
    static void SetTargetFrameRate(int framesPerSecond) { frameRate = framesPerSecond; }

    // Events from the system. One interruption may bring several of these.
    static inline Event<bool> FocusChanged;      // gained or lost
    static inline Event<bool> BackgroundEntered; // sent there or brought back
    static inline Event<> Quitting;

private:
    friend class StepHook;
    static void Do(Step step);

    static inline Step step = Step::Outside;
    static inline bool quitting = false, closing = false;
    static inline int frameRate = 60;
    static inline double fixedTimeLeft = 0;
};

// A room's part in a step, declared in the source that does the work. Within a step lower orders go first.
class StepHook {
public:
    StepHook(Step step, void (*work)(), int order = 0);

private:
    friend class MainLoop;
    Step step;
    void (*work)();
    int order;
    StepHook* next;
    static inline StepHook* first = nullptr;
};
