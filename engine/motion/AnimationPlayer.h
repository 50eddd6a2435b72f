// AnimationPlayer: goes through the states of an animation, on all its layers at once. An Animator and a
// Figure show them, each in its own way.
#pragma once

#include "engine/base/MainLoop.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Component.h"

class AnimationPlayer : public Component {
public:
    float speed = 1; // 0 freezes the frame shown
    bool IsIn(const std::string& state, int layer = 0) const;

protected:
    // What a layer plays.
    struct Running {
        const AnimationState* state = nullptr;
        const AnimationClip* clip = nullptr;
        double time = 0;
        bool begun = false; // its points at 0 have been passed
        bool stopped = false;
    };

    // Is heard in the same frame, or in the next one, and forgotten if it leads nowhere from there.
    void SetTrigger(const std::string& name) { triggers.push_back(name); }
    void SetParameter(const std::string& name, float value) { parameters[name] = value; }
    float Parameter(const std::string& name, float otherwise) const;

    void Begin(Asset<Animation> played); // no layer plays yet
    void EnterFirstStates();             // on the layers that don't play

    void Enabled() override;
    void Disabled() override;
    virtual void Advance(double seconds);
    virtual void Enter(size_t layer, const AnimationState& state, double time);
    virtual void Show(const Running&) {} // a layer has gone on, and calls its points next
    const AnimationState* FindState(size_t layer, const std::string& name) const;

    Asset<Animation> animation;
    std::vector<Running> running; // one for each layer
    std::unordered_map<std::string, float> parameters;

private:
    static void AdvanceAll();
    void Advance(size_t layer, double seconds);
    void FollowTriggers();
    void FollowParameters();
    void CallPoints(const AnimationClip& clip, double from, double to, bool withFrom);
    const AnimationState* StateAfter(const std::string& trigger, size_t layer) const;

    std::vector<std::string> triggers;

    static inline std::vector<Ref<AnimationPlayer>> active;
    static const StepHook advance;
};
