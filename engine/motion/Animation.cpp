#include "engine/motion/Animation.h"

#include <fmt/core.h>

#include <algorithm>

DATA_ASSET(Animation)

float AnimationClip::Length() const {
    if (length > 0) return length;
    float lastTime = calls.empty() ? 0 : calls.back().time;
    for (auto& track : tracks) lastTime = std::max(lastTime, track.curve.LastTime());
    return lastTime;
}

const AnimationState* AnimationLayer::State(const std::string& name) const {
    for (auto& state : states)
        if (state.Name() == name || state.clip == name) return &state;
    return nullptr;
}

void Animation::Fields(Archive& archive) {
    EACH_FIELD(archive, clips, layers);
    for (auto& layer : layers)
        for (auto& state : layer.states) CheckNames(state, layer, archive);
}

void Animation::CheckNames(const AnimationState& state, const AnimationLayer& layer, Archive& archive) const {
    for (auto& clip : {state.clip, state.mix})
        if (!clip.empty() && !Clip(clip)) archive.Report(fmt::format("there is no clip '{}'", clip));
    if (!state.next.empty() && !layer.State(state.next))
        archive.Report(fmt::format("there is no state '{}' after '{}'", state.next, state.Name()));
    for (auto& way : state.ways)
        if (!layer.State(way.to))
            archive.Report(fmt::format("there is no state '{}' after '{}'", way.to, state.Name()));
}

const AnimationClip* Animation::Clip(const std::string& name) const {
    for (auto& clip : clips)
        if (clip.name == name) return &clip;
    return nullptr;
}
