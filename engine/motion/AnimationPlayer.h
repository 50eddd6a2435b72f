// AnimationPlayer: steps through the states of an animation on all its layers at once. Animator and Figure
// each show them in their own way.
#pragma once

#include "engine/base/MainLoop.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Component.h"

class AnimationPlayer : public Component {
public:
    float speed = 1; // 0 freezes the frame shown
    bool IsIn(const std::string& state, int layer = 0) const;

protected:
    // What a layer is playing.
    struct Playback {
        const AnimationState* state = nullptr;
        const AnimationClip* clip = nullptr;
        double time = 0;
        bool hasBegun = false; // the calls at its first moment have been made
        bool isStopped = false;
    };

    // Takes effect in this frame or the next. Ignored if it leads nowhere from the current state.
    void SetTrigger(const std::string& name) { triggers.push_back(name); }
    void SetParameter(const std::string& name, float value) { parameters[name] = value; }
    float Parameter(const std::string& name, float fallback) const;

    void UseAnimation(Asset<Animation> newAnimation); // no layer plays until it enters a state
    void EnterFirstStates();                          // on layers that aren't playing

    void Enabled() override;
    void Disabled() override;
    virtual void Advance(double seconds);
    virtual void Enter(size_t layer, const AnimationState& state); // starts its clip from the beginning
    virtual void Show(const Playback&) {} // called when a layer has advanced, before the clip's calls

    Asset<Animation> animation;
    std::vector<Playback> running; // one per layer
    std::unordered_map<std::string, float> parameters;

private:
    static void AdvanceAll();
    void AdvanceLayer(size_t layer, double seconds);
    void PlayNextState(size_t layer, double secondsLeft);
    void PlayUntil(size_t layer, double time);
    void FollowTriggers();
    void FollowParameters();
    const AnimationState* StateAfter(const std::string& trigger, size_t layer) const;
    bool IsOn(const std::string& parameter) const { return Parameter(parameter, 0) != 0; }
    void MakeLoopingCalls(size_t layer, const Playback& previous, double time);
    void MakeCalls(const AnimationClip& clip, double from, double to, bool includesFrom);

    std::vector<std::string> triggers;

    static inline std::vector<Ref<AnimationPlayer>> active;
    static const StepHook advance;
};
