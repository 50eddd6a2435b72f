#include "engine/motion/Animation.h"

#include <algorithm>

DATA_ASSET(Animation)

float AnimationClip::Length() const {
    if (length > 0) return length;
    float last = calls.empty() ? 0 : calls.back().time;
    for (auto& track : tracks) last = std::max(last, track.curve.LastTime());
    return last;
}

const AnimationClip* Animation::Clip(const std::string& name) const {
    auto found = std::find_if(clips.begin(), clips.end(), [&](auto& clip) { return clip.name == name; });
    return found == clips.end() ? nullptr : &*found;
}
