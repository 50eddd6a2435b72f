// Animator: plays the states of an animation on its object and all below it.
#pragma once

#include "engine/base/MainLoop.h"
#include "engine/motion/Animation.h"
#include "engine/scene/Object.h"

class CanvasGroup;
class CanvasRect;
class Renderer;

class Animator : public Component {
public:
    // Takes effect at once. The layer is the first that has the state unless one is given; the start goes
    // from 0 to 1 and wraps. An unknown state is logged and changes nothing.
    void Play(const std::string& state, int layer = AnyLayer, float start = 0);
    void Restart(float start = 0, int layer = AnyLayer); // the current state, on one layer or on all
    void Stop();                                         // freezes what is shown until the next Play
    void ShowDefaultPose();                              // as the object was authored, in its first states

    bool IsIn(const std::string& state, int layer = 0) const;
    float StateLength(int layer = 0) const; // in seconds at normal speed
    float ClipLength(const std::string& clip) const;

    float speed = 1; // 0 freezes the frame shown
    // Is heard in the same frame, or in the next one, and forgotten if it leads nowhere from there.
    void SetTrigger(const std::string& name) { triggers.push_back(name); }
    void SetParameter(const std::string& name, float value) { parameters[name] = value; }

    void Fields(Archive& archive) override;

    static constexpr int AnyLayer = -1;

protected:
    struct Running {
        const AnimationState* state = nullptr;
        const AnimationClip* clip = nullptr;
        double time = 0;
        bool begun = false; // its points at 0 have been passed
        bool stopped = false;
    };
    struct Target {
        Ref<Object> object;
        Ref<Renderer> renderer = {};
        Ref<CanvasGroup> group = {}; // fades in its place, with all below it
        Ref<CanvasRect> rect = {};   // its place counts from its anchors
        std::unordered_map<AnimatedValue, float> authored = {};
    };

    void Prepared() override; // so that scripts can play from their Created on
    void Enabled() override;
    void Disabled() override;
    virtual void Advance(double seconds);
    virtual void Enter(size_t layer, const AnimationState& state, double time);
    virtual void Show(const Running& layer);

    Target& TargetOf(const std::string& path);
    static float Read(const Target& target, AnimatedValue value);
    static void Write(const Target& target, AnimatedValue value, float number);

    Asset<Animation> animation;
    std::vector<Running> running; // one for each layer
    std::unordered_map<std::string, float> parameters;
    std::unordered_map<std::string, Target> targets;

private:
    static void AdvanceAll();
    void Advance(size_t layer, double seconds);
    void FollowTriggers();
    void FollowParameters();
    void CallPoints(const AnimationClip& clip, double from, double to, bool withFrom);
    const AnimationState* FindState(size_t layer, const std::string& name) const;
    const AnimationState* StateAfter(const std::string& trigger, size_t layer) const;
    float Parameter(const std::string& name, float otherwise) const;

    std::vector<std::string> triggers;

    static inline std::vector<Ref<Animator>> active;
    static const StepHook advance;
};
