// Animator: plays the states of an animation on its object and everything below it.
#pragma once

#include "engine/motion/AnimatedObject.h"
#include "engine/motion/AnimationPlayer.h"

class Animator : public AnimationPlayer {
public:
    // Takes effect immediately, on the first layer that has the state unless one is given. `start` goes from
    // 0 to 1 and wraps around. Unknown states are logged and ignored.
    void Play(const std::string& state, int layer = AnyLayer, float start = 0);
    void Restart(float start = 0, int layer = AnyLayer); // restarts the current state on one layer or all
    void Stop();                                         // freezes the pose until the next Play
    void ShowDefaultPose();                              // as authored; then each layer's first state starts

    float StateLength(int layer = 0) const; // in seconds at normal speed
    float ClipLength(const std::string& clip) const;

    using AnimationPlayer::SetParameter;
    using AnimationPlayer::SetTrigger;

    void Fields(Archive& archive) override;

    static constexpr int AnyLayer = -1;

private:
    struct Target {
        AnimatedObject object;
        std::unordered_map<AnimatedValue, float> authored;
    };
    // The second clip that a state mixes into its own. Without one, MixInto returns the number unchanged.
    struct MixedClip {
        const AnimationClip* clip = nullptr;
        float time = 0;
        float share = 0; // 0 to 1
        float MixInto(float number, const AnimationTrack& track) const;
    };

    void Prepared() override; // so scripts can already call Play in Created
    void Show(const Playback& playback) override;
    MixedClip MixedClipOf(const Playback& playback) const;
    Target& TargetOf(const std::string& path);
    Ref<Object> FindAnimated(const std::string& path) const;

    std::unordered_map<std::string, Target> targets;
};
