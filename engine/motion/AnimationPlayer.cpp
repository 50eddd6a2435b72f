#include "engine/motion/AnimationPlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

const StepHook AnimationPlayer::advance(Step::Motion, &AnimationPlayer::AdvanceAll);

void AnimationPlayer::AdvanceAll() {
    for (auto& player : std::vector(active)) // methods called by clips may turn other players on and off
        if (player) player->Advance(Clock::FrameLength() * player->speed);
}

void AnimationPlayer::Begin(Asset<Animation> played) {
    animation = std::move(played);
    running.assign(animation->layers.size(), {});
}

void AnimationPlayer::EnterFirstStates() {
    for (size_t layer = 0; layer < running.size(); ++layer)
        if (!running[layer].state && !animation->layers[layer].states.empty())
            Enter(layer, animation->layers[layer].states.front(), 0);
}

void AnimationPlayer::Enabled() {
    active.push_back(this);
    EnterFirstStates();
}

void AnimationPlayer::Disabled() {
    std::erase_if(active, [this](auto& other) { return other == this; });
}

const AnimationState* AnimationPlayer::FindState(size_t layer, const std::string& name) const {
    for (auto& state : animation->layers[layer].states)
        if (state.Name() == name || state.clip == name) return &state;
    return nullptr;
}

bool AnimationPlayer::IsIn(const std::string& state, int layer) const {
    return size_t(layer) < running.size() && running[size_t(layer)].state &&
           running[size_t(layer)].state->Name() == state;
}

float AnimationPlayer::Parameter(const std::string& name, float otherwise) const {
    auto found = parameters.find(name);
    return found == parameters.end() ? otherwise : found->second;
}

void AnimationPlayer::Enter(size_t layer, const AnimationState& state, double time) {
    static const AnimationClip nothing;
    const AnimationClip* clip = animation->Clip(state.clip);
    if (!clip && !state.clip.empty()) Log::Error("'{}' has no clip '{}'", animation->name, state.clip);
    running[layer] = {&state, clip ? clip : &nothing, time};
}

void AnimationPlayer::Advance(double seconds) {
    FollowTriggers();
    FollowParameters();
    for (size_t layer = 0; layer < running.size(); ++layer) {
        if (running[layer].state && !running[layer].stopped) Advance(layer, seconds);
        if (!IsAlive()) return;
    }
}

void AnimationPlayer::FollowTriggers() {
    for (auto& trigger : std::exchange(triggers, {}))
        for (size_t layer = 0; layer < running.size(); ++layer)
            if (auto* to = StateAfter(trigger, layer)) Enter(layer, *to, 0);
}

const AnimationState* AnimationPlayer::StateAfter(const std::string& trigger, size_t layer) const {
    if (!running[layer].state) return nullptr;
    for (auto& way : running[layer].state->ways)
        if (way.trigger == trigger) return FindState(layer, way.to);
    for (auto& state : animation->layers[layer].states)
        if (state.on == trigger) return &state;
    return nullptr;
}

void AnimationPlayer::FollowParameters() {
    for (size_t layer = 0; layer < running.size(); ++layer) {
        if (!running[layer].state) continue;
        auto isOver = [this](const AnimationState& state) {
            return !state.during.empty() && Parameter(state.during, 0) == 0;
        };
        auto& states = animation->layers[layer].states;
        if (isOver(*running[layer].state)) Enter(layer, states.front(), 0);
        if (running[layer].state != &states.front()) continue;
        auto wanted = std::ranges::find_if(
            states, [&](const AnimationState& state) { return !state.during.empty() && !isOver(state); });
        if (wanted != states.end()) Enter(layer, *wanted, 0);
    }
}

void AnimationPlayer::Advance(size_t layer, double seconds) {
    Running now = running[layer];
    double length = now.clip->Length();
    double step = seconds * now.state->speed * Parameter(now.state->speedBy, 1);
    double to = now.time + step;
    bool ends = !now.clip->loop && to >= length;
    Running& kept = running[layer];
    kept.begun = true;
    if (now.clip->loop && length > 0)
        kept.time = to - std::floor(to / length) * length;
    else
        kept.time = std::clamp(to, 0.0, length);
    Show(kept);

    // If a method called by the clip plays another state, that state is kept.
    if (now.clip->loop && length > 0) {
        for (double from = now.time; from < to && running[layer].state == now.state;) {
            double end = std::min(to, length);
            CallPoints(*now.clip, from, end, from == 0);
            if (end < length) break;
            from = 0, to -= length;
            if (to <= 0) break;
        }
    } else {
        CallPoints(*now.clip, now.time, std::min(to, length), !now.begun);
    }
    if (!IsAlive() || running[layer].state != now.state || !ends || now.state->next.empty()) return;
    if (const AnimationState* next = FindState(layer, now.state->next)) {
        Enter(layer, *next, 0);
        // The next state gets the rest of the frame, but two empty clips mustn't alternate forever.
        if (length > 0) Advance(layer, step > 0 ? seconds * (to - length) / step : 0);
    }
}

void AnimationPlayer::CallPoints(const AnimationClip& clip, double from, double to, bool withFrom) {
    for (auto& point : clip.calls) {
        if (point.time > to || point.time < from || (point.time == from && !withFrom)) continue;
        if (!IsAlive() || !GetObject()) return;
        GetObject()->Send(point.method, point.argument.empty() ? std::any() : std::any(point.argument));
    }
}
