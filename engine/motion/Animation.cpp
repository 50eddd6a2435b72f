#include "engine/motion/Animation.h"

#include <fmt/core.h>

#include <algorithm>

DATA_ASSET(Animation)

float AnimationClip::Length() const {
    if (length > 0) return length;
    float last = calls.empty() ? 0 : calls.back().time;
    for (auto& track : tracks) last = std::max(last, track.curve.LastTime());
    return last;
}

void Animation::Fields(Archive& archive) {
    EACH_FIELD(archive, clips, layers);
    for (auto& [states] : layers) {
        const auto isState = [&](const std::string& name) {
            return std::ranges::any_of(
                states, [&](auto& state) { return state.Name() == name || state.clip == name; });
        };
        for (auto& state : states) {
            for (auto& clip : {state.clip, state.mix})
                if (!clip.empty() && !Clip(clip)) archive.Report(fmt::format("there is no clip '{}'", clip));
            if (!state.next.empty() && !isState(state.next))
                archive.Report(fmt::format("there is no state '{}' after '{}'", state.next, state.Name()));
            for (auto& way : state.ways)
                if (!isState(way.to))
                    archive.Report(fmt::format("there is no state '{}' after '{}'", way.to, state.Name()));
        }
    }
}

const AnimationClip* Animation::Clip(const std::string& name) const {
    auto found = std::find_if(clips.begin(), clips.end(), [&](auto& clip) { return clip.name == name; });
    return found == clips.end() ? nullptr : &*found;
}
