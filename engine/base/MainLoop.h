// MainLoop: runs each frame on one thread, always in the same steps.
#pragma once

#include "engine/base/Event.h"

#include <functional>

// While the window is hidden, frames only run Window, Sound, Films and Replies.
enum class Step {
    Outside,    // between frames
    Window,     // system and window events
    Sound,      // mixes the audio
    Input,      // the touch list, then pointer events
    Films,      // videos advance
    Replies,    // results from the network and other threads
    Started,    // scripts created since the last frame
    Tasks,      // tasks whose wait is over
    Fixed,      // zero or more times: fixed callbacks, then physics
    Frame,      // scripts
    Routines,   // routines whose wait is over
    Motion,     // tweens and animators
    LateFrame,  // scripts, which may override that motion
    Layout,     // styles, transitions, layout, element schedulers
    Textures,   // textures drawn by documents and cameras
    Draw,       // cameras, then documents over them
    EndOfFrame, // routines waiting for it
    Cleanup,    // frees destroyed objects, then replaces the old scene with a newly loaded one
    Close,      // once, when the app ends
};

class MainLoop {
public:
    static void RunFrame();
    // Runs frames until Quit is called.
    static void Run();
    static void Quit() { isQuitting = true; }
    // Cancels waiting tasks and destroys the singletons. Run may be called again.
    static void Close();
    static bool IsClosing() { return isClosing; }

    static Step CurrentStep() { return currentStep; }
    // How far this frame is between the last fixed step and the next, from 0 to 1.
    static float FixedStepProgress();
    static void SetTargetFrameRate(int framesPerSecond) { frameRate = framesPerSecond; }

    // System events. One interruption may raise several of these.
    static inline Event<bool> FocusChanged;      // true if gained, false if lost
    static inline Event<bool> BackgroundEntered; // true if entered, false if left
    static inline Event<> Quitting;

private:
    friend class StepHook;
    static void RunStep(Step step);
    static void RunFixedSteps();

    static inline Step currentStep = Step::Outside;
    static inline bool isQuitting = false, isClosing = false;
    static inline int frameRate = 60;
    static inline double fixedTimeLeft = 0; // time that has passed but isn't covered by fixed steps yet
};

// Work to do in a step, declared where it's implemented. Within a step, lower orders run first.
class StepHook {
public:
    StepHook(Step step, void (*work)(), int order = 0);

private:
    friend class MainLoop;
    Step step;
    void (*work)();
    int order;
    // All hooks form a linked list, sorted by when they run. They're global variables, and a vector of them
    // might not exist yet when the first one is constructed.
    StepHook* next;
    static inline StepHook* first = nullptr;
};
