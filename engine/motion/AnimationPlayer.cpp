#include "engine/motion/AnimationPlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

const StepHook AnimationPlayer::advance(Step::Motion, &AnimationPlayer::AdvanceAll);

void AnimationPlayer::AdvanceAll() {
    for (auto& player : std::vector(active)) // methods called by clips may turn other players on and off
        if (player) player->Advance(Clock::FrameLength() * player->speed);
}

void AnimationPlayer::Reset(Asset<Animation> newAnimation) {
    animation = std::move(newAnimation);
    running.assign(animation->layers.size(), {});
}

void AnimationPlayer::EnterFirstStates() {
    for (size_t layer = 0; layer < running.size(); ++layer) {
        if (running[layer].state) continue;
        const auto& states = animation->layers[layer].states;
        if (!states.empty()) Enter(layer, states.front());
    }
}

void AnimationPlayer::Enabled() {
    active.push_back(this);
    EnterFirstStates();
}

void AnimationPlayer::Disabled() {
    std::erase_if(active, [this](auto& other) { return other == this; });
}

bool AnimationPlayer::IsIn(const std::string& state, int layer) const {
    if (size_t(layer) >= running.size()) return false;
    const AnimationState* current = running[size_t(layer)].state;
    return current && current->Name() == state;
}

float AnimationPlayer::Parameter(const std::string& name, float fallback) const {
    auto found = parameters.find(name);
    return found == parameters.end() ? fallback : found->second;
}

void AnimationPlayer::Enter(size_t layer, const AnimationState& state) {
    static const AnimationClip emptyClip;
    const AnimationClip* clip = animation->Clip(state.clip);
    if (!clip && !state.clip.empty()) Log::Error("'{}' has no clip '{}'", animation->name, state.clip);
    running[layer] = {.state = &state, .clip = clip ? clip : &emptyClip};
}

void AnimationPlayer::Advance(double seconds) {
    FollowTriggers();
    FollowParameters();
    for (size_t layer = 0; layer < running.size(); ++layer) {
        if (running[layer].state && !running[layer].isStopped) AdvanceLayer(layer, seconds);
        if (!IsAlive()) return; // a method called by the clip has destroyed it
    }
}

void AnimationPlayer::FollowTriggers() {
    for (auto& trigger : std::exchange(triggers, {}))
        for (size_t layer = 0; layer < running.size(); ++layer)
            if (const AnimationState* next = StateAfter(trigger, layer)) Enter(layer, *next);
}

const AnimationState* AnimationPlayer::StateAfter(const std::string& trigger, size_t layer) const {
    if (!running[layer].state) return nullptr;
    for (auto& way : running[layer].state->ways)
        if (way.trigger == trigger) return animation->layers[layer].State(way.to);
    for (auto& state : animation->layers[layer].states)
        if (state.on == trigger) return &state;
    return nullptr;
}

void AnimationPlayer::FollowParameters() {
    for (size_t layer = 0; layer < running.size(); ++layer) {
        const AnimationState* current = running[layer].state;
        if (!current) continue;
        const auto& states = animation->layers[layer].states;
        const AnimationState& first = states.front();
        const bool hasTurnedOff = !current->during.empty() && !IsOn(current->during);
        if (hasTurnedOff) Enter(layer, first);

        // A parameter that's turned on leads to its state, but only from the first one.
        if (running[layer].state != &first) continue;
        const auto next = std::ranges::find_if(states, [this](const AnimationState& state) {
            return !state.during.empty() && IsOn(state.during);
        });
        if (next != states.end()) Enter(layer, *next);
    }
}

void AnimationPlayer::AdvanceLayer(size_t layer, double seconds) {
    const AnimationState& state = *running[layer].state;
    const AnimationClip& clip = *running[layer].clip;
    const double step = seconds * state.speed * Parameter(state.speedBy, 1);
    const double time = running[layer].time + step;
    PlayUntil(layer, time);

    // If a method called by the clip has played another state, that state is kept.
    if (!IsAlive() || running[layer].state != &state) return;
    if (clip.loop || state.next.empty()) return;
    const double length = clip.Length();
    const bool hasEnded = time >= length;
    if (!hasEnded) return;
    const AnimationState* next = animation->layers[layer].State(state.next);
    if (!next) return;
    Enter(layer, *next);
    if (length <= 0) return; // or two empty clips would alternate forever
    // The next state plays for what's left of this frame, so that nothing pauses between the two.
    const double restOfFrame = step > 0 ? seconds * (time - length) / step : 0;
    AdvanceLayer(layer, restOfFrame);
}

// Shows the layer's clip at a time, which may be past its end, and makes the calls on the way there.
void AnimationPlayer::PlayUntil(size_t layer, double time) {
    Playback& playback = running[layer];
    const Playback previous = playback;
    const AnimationClip& clip = *previous.clip;
    const double length = clip.Length();
    const bool isLooping = clip.loop && length > 0;

    playback.hasBegun = true;
    if (isLooping)
        playback.time = time - std::floor(time / length) * length; // since the current loop began
    else
        playback.time = std::clamp(time, 0.0, length);
    Show(playback);
    if (isLooping) {
        MakeLoopingCalls(layer, previous, time);
    } else {
        const bool isFirstMoment = !previous.hasBegun;
        MakeCalls(clip, previous.time, std::min(time, length), isFirstMoment);
    }
}

// One step may contain several loops, so `to` may be any number of lengths past the end.
void AnimationPlayer::MakeLoopingCalls(size_t layer, const Playback& previous, double to) {
    const double length = previous.clip->Length();
    double from = previous.time;
    while (from < to) {
        const bool hasLeftState = running[layer].state != previous.state; // because of a call
        if (hasLeftState) return;
        const bool isLoopStart = from == 0;
        MakeCalls(*previous.clip, from, std::min(to, length), isLoopStart);
        // Continues with the next loop.
        from = 0;
        to -= length;
    }
}

void AnimationPlayer::MakeCalls(const AnimationClip& clip, double from, double to, bool includesFrom) {
    for (auto& call : clip.calls) {
        const bool isAfterFrom = includesFrom ? call.time >= from : call.time > from;
        if (!isAfterFrom || call.time > to) continue;
        if (!IsAlive() || !GetObject()) return; // destroyed by an earlier call
        std::any argument;
        if (!call.argument.empty()) argument = call.argument;
        GetObject()->Send(call.method, argument);
    }
}
