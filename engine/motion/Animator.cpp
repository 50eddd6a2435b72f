#include "engine/motion/Animator.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

COMPONENT(Animator)

void Animator::Fields(Archive& archive) { EACH_FIELD(archive, animation, speed); }

void Animator::Prepared() {
    const bool isReady = !running.empty();
    if (!animation || isReady) return;
    UseAnimation(animation);
    // Remembers the authored values before any clip changes them, for ShowDefaultPose.
    for (auto& clip : animation->clips)
        for (auto& track : clip.tracks) {
            Target& target = TargetOf(track.object);
            target.authored.emplace(track.value, target.object.Read(track.value));
        }
}

void Animator::Play(const std::string& name, int layer, float start) {
    // Prepared is called when the object becomes active, but Play may be called even earlier.
    if (running.empty()) Prepared();
    const float progress = start - std::floor(start); // 1.25 means 0.25
    for (size_t i = 0; i < running.size(); ++i) {
        if (layer != AnyLayer && layer != int(i)) continue;
        const AnimationState* state = animation->layers[i].State(name);
        if (!state) continue;
        Enter(i, *state);
        running[i].time = double(progress) * running[i].clip->Length();
        Show(running[i]);
        return;
    }
    Log::Error("'{}' has no state '{}' to play", GetObject() ? GetObject()->name : "", name);
}

void Animator::Restart(float start, int layer) {
    for (size_t i = 0; i < running.size(); ++i)
        if (running[i].state && (layer == AnyLayer || layer == int(i)))
            Play(running[i].state->Name(), int(i), start);
}

void Animator::Stop() {
    for (auto& layer : running) layer.isStopped = true;
}

void Animator::ShowDefaultPose() {
    for (auto& [path, target] : targets)
        for (auto& [value, number] : target.authored) target.object.Write(value, number);
    for (size_t layer = 0; layer < running.size(); ++layer)
        if (running[layer].state) Enter(layer, animation->layers[layer].states.front());
}

float Animator::StateLength(int layer) const {
    if (size_t(layer) >= running.size()) return 0;
    const AnimationClip* clip = running[size_t(layer)].clip;
    return clip ? clip->Length() : 0;
}

float Animator::ClipLength(const std::string& name) const {
    const AnimationClip* clip = animation ? animation->Clip(name) : nullptr;
    return clip ? clip->Length() : 0;
}

void Animator::Show(const Playback& playback) {
    const MixedClip mixed = MixedClipOf(playback);
    for (auto& track : playback.clip->tracks) {
        const float number = track.curve(float(playback.time));
        TargetOf(track.object).object.Write(track.value, mixed.MixInto(number, track));
    }
}

Animator::MixedClip Animator::MixedClipOf(const Playback& playback) const {
    const AnimationState& state = *playback.state;
    const AnimationClip* clip = state.mix.empty() ? nullptr : animation->Clip(state.mix);
    if (!clip) return {};
    // Both clips are equally far along, whatever their lengths.
    const double mainLength = playback.clip->Length();
    const float progress = mainLength > 0 ? float(playback.time / mainLength) : 0;
    return {.clip = clip,
            .time = progress * clip->Length(),
            .share = std::clamp(Parameter(state.mixBy, 0), 0.f, 1.f)};
}

float Animator::MixedClip::MixInto(float number, const AnimationTrack& track) const {
    if (!clip) return number;
    for (auto& mixedTrack : clip->tracks) {
        const bool animatesTheSame = mixedTrack.object == track.object && mixedTrack.value == track.value;
        if (animatesTheSame) number = Lerp(number, mixedTrack.curve(time), share);
    }
    return number;
}

// Searches for the object only the first time.
Animator::Target& Animator::TargetOf(const std::string& path) {
    auto [found, isNew] = targets.try_emplace(path);
    Target& target = found->second;
    if (isNew) target.object = AnimatedObject(FindAnimated(path));
    return target;
}

Ref<Object> Animator::FindAnimated(const std::string& path) const {
    Ref<Object> object = GetObject(); // an empty path means the animator's own object
    if (!path.empty())
        for (auto name : Split(path, '/'))
            if (object) object = object->Find(name);
    if (!object) Log::Error("'{}' animates '{}', which doesn't exist", animation->name, path);
    return object;
}
