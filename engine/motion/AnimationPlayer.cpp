#include "engine/motion/AnimationPlayer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

const StepHook AnimationPlayer::advance(Step::Motion, &AnimationPlayer::AdvanceAll);

void AnimationPlayer::AdvanceAll() {
    for (auto& player : std::vector(active)) // methods called by clips may turn other players on and off
        if (player) player->Advance(Clock::FrameLength() * player->speed);
}

void AnimationPlayer::UseAnimation(Asset<Animation> newAnimation) {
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
    // The current state has no way for this trigger, but the trigger may lead to another state from anywhere.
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
        if (hasTurnedOff) {
            Enter(layer, first);
            current = &first;
        }

        // A parameter that's turned on leads to its state, but only from the layer's first state.
        if (current != &first) continue;
        const auto next = std::ranges::find_if(states, [this](const AnimationState& state) {
            return !state.during.empty() && IsOn(state.during);
        });
        if (next != states.end()) Enter(layer, *next);
    }
}

void AnimationPlayer::AdvanceLayer(size_t layer, double seconds) {
    const AnimationState& state = *running[layer].state;
    const AnimationClip& clip = *running[layer].clip;
    const double clipSeconds = seconds * state.speed * Parameter(state.speedBy, 1); // in the clip's time
    const double time = running[layer].time + clipSeconds;
    PlayUntil(layer, time);

    // If a method called by the clip has played another state, that state is kept.
    if (!IsAlive() || running[layer].state != &state) return;
    if (clip.loop || state.next.empty()) return;
    const double length = clip.Length();
    const bool hasEnded = time >= length;
    if (!hasEnded) return;
    // The next state may have another speed, so it needs the time that's left of `seconds`, not of
    // `clipSeconds`. In both, it's the same share.
    const double clipSecondsLeft = time - length;
    const double secondsLeft = clipSeconds > 0 ? seconds * clipSecondsLeft / clipSeconds : 0;
    PlayNextState(layer, secondsLeft);
}

// Plays the next state for the rest of this frame, so that nothing pauses between the two.
void AnimationPlayer::PlayNextState(size_t layer, double secondsLeft) {
    const Playback ended = running[layer];
    const AnimationState* next = animation->layers[layer].State(ended.state->next);
    if (!next) return;
    Enter(layer, *next);
    // After an empty clip, the next state has to wait for the next frame. Otherwise, two states with empty
    // clips would alternate forever in this one.
    const bool wasEmpty = ended.clip->Length() <= 0;
    if (!wasEmpty) AdvanceLayer(layer, secondsLeft);
}

// Shows the layer's clip at this time, which may be past its end, and then makes the clip's calls on the way
// there.
void AnimationPlayer::PlayUntil(size_t layer, double time) {
    const Playback previous = running[layer];
    const AnimationClip& clip = *previous.clip;
    const double length = clip.Length();
    const bool isLooping = clip.loop && length > 0;

    // `playback` is only used before the calls, since those may make the layer play something else.
    Playback& playback = running[layer];
    playback.hasBegun = true;
    if (isLooping)
        playback.time = time - std::floor(time / length) * length; // since the current loop began
    else
        playback.time = std::clamp(time, 0.0, length);
    Show(playback);
    if (isLooping) {
        MakeLoopingCalls(layer, previous, time);
    } else {
        // The calls at `previous.time` itself were made in the last frame, unless the clip only begins now.
        const bool includesPreviousTime = !previous.hasBegun;
        MakeCalls(clip, previous.time, std::min(time, length), includesPreviousTime);
    }
}

// One frame may contain several loops, so `time` may be any number of lengths past the end.
void AnimationPlayer::MakeLoopingCalls(size_t layer, const Playback& previous, double time) {
    const double length = previous.clip->Length(); // above 0, or the clip wouldn't count as looping
    double from = previous.time, to = time;        // both counted from the start of the current loop
    while (from < to) {
        const bool hasLeftState = running[layer].state != previous.state; // a call may play another state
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
