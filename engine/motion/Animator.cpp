#include "engine/motion/Animator.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"

COMPONENT(Animator)

void Animator::Fields(Archive& archive) { EACH_FIELD(archive, animation, speed); }

void Animator::Prepared() {
    if (!animation || !running.empty()) return;
    Begin(animation);
    for (auto& clip : animation->clips)
        for (auto& track : clip.tracks) {
            Target& target = TargetOf(track.object);
            target.authored.emplace(track.value, target.object.Read(track.value));
        }
}

void Animator::Play(const std::string& name, int layer, float start) {
    if (running.empty()) Prepared(); // its object has never been active
    for (size_t i = 0; i < running.size(); ++i) {
        if (layer != AnyLayer && layer != int(i)) continue;
        const AnimationState* state = FindState(i, name);
        if (!state) continue;
        Enter(i, *state, 0);
        running[i].time = double(start - std::floor(start)) * running[i].clip->Length();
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
    for (auto& layer : running) layer.stopped = true;
}

void Animator::ShowDefaultPose() {
    for (auto& [path, target] : targets)
        for (auto& [value, number] : target.authored) target.object.Write(value, number);
    for (size_t layer = 0; layer < running.size(); ++layer)
        if (running[layer].state) Enter(layer, animation->layers[layer].states.front(), 0);
}

float Animator::StateLength(int layer) const {
    return size_t(layer) < running.size() && running[size_t(layer)].clip
               ? running[size_t(layer)].clip->Length()
               : 0;
}

float Animator::ClipLength(const std::string& name) const {
    const AnimationClip* clip = animation ? animation->Clip(name) : nullptr;
    return clip ? clip->Length() : 0;
}

void Animator::Show(const Running& layer) {
    const AnimationClip* mixed = layer.state->mix.empty() ? nullptr : animation->Clip(layer.state->mix);
    float share = mixed ? std::clamp(Parameter(layer.state->mixBy, 0), 0.f, 1.f) : 0;
    double length = layer.clip->Length();
    float place = length > 0 ? float(layer.time / length) : 0;
    for (auto& track : layer.clip->tracks) {
        float value = track.curve(float(layer.time));
        if (mixed)
            for (auto& other : mixed->tracks)
                if (other.object == track.object && other.value == track.value)
                    value = Lerp(value, other.curve(place * mixed->Length()), share);
        TargetOf(track.object).object.Write(track.value, value);
    }
}

Animator::Target& Animator::TargetOf(const std::string& path) {
    auto [found, isNew] = targets.try_emplace(path);
    if (!isNew) return found->second;
    Ref<Object> object = GetObject();
    if (!path.empty())
        for (auto name : Split(path, '/'))
            if (object) object = object->Find(name);
    if (!object) Log::Error("'{}' animates '{}', which doesn't exist", animation->name, path);
    found->second.object = AnimatedObject(object);
    return found->second;
}
