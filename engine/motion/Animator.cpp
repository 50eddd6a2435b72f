#include "engine/motion/Animator.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasRect.h"
#include "engine/draw/Renderer.h"

COMPONENT(Animator)

const StepHook Animator::advance(Step::Motion, &Animator::AdvanceAll);

void Animator::AdvanceAll() {
    for (auto& animator : std::vector(active)) // what clips call may switch animators on and off
        if (animator) animator->Advance(Clock::FrameLength() * animator->speed);
}

void Animator::Fields(Archive& archive) { EACH_FIELD(archive, animation, speed); }

void Animator::Prepared() {
    if (!animation || !running.empty()) return;
    running.resize(animation->layers.size());
    for (auto& clip : animation->clips)
        for (auto& track : clip.tracks) {
            Target& target = TargetOf(track.object);
            target.authored.emplace(track.value, Read(target, track.value));
        }
}

void Animator::Enabled() {
    active.push_back(this);
    for (size_t layer = 0; layer < running.size(); ++layer)
        if (!running[layer].state && !animation->layers[layer].states.empty())
            Enter(layer, animation->layers[layer].states.front(), 0);
}

void Animator::Disabled() {
    std::erase_if(active, [this](auto& other) { return other == this; });
}

const AnimationState* Animator::FindState(size_t layer, const std::string& name) const {
    for (auto& state : animation->layers[layer].states)
        if (state.Name() == name || state.clip == name) return &state;
    return nullptr;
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
        for (auto& [value, number] : target.authored) Write(target, value, number);
    for (size_t layer = 0; layer < running.size(); ++layer)
        if (running[layer].state) Enter(layer, animation->layers[layer].states.front(), 0);
}

bool Animator::IsIn(const std::string& state, int layer) const {
    return size_t(layer) < running.size() && running[size_t(layer)].state &&
           running[size_t(layer)].state->Name() == state;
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

float Animator::Parameter(const std::string& name, float otherwise) const {
    auto found = parameters.find(name);
    return found == parameters.end() ? otherwise : found->second;
}

void Animator::Enter(size_t layer, const AnimationState& state, double time) {
    static const AnimationClip nothing;
    const AnimationClip* clip = animation->Clip(state.clip);
    if (!clip && !state.clip.empty()) Log::Error("'{}' has no clip '{}'", animation->name, state.clip);
    running[layer] = {&state, clip ? clip : &nothing, time};
}

void Animator::Advance(double seconds) {
    FollowTriggers();
    FollowParameters();
    for (size_t layer = 0; layer < running.size(); ++layer) {
        if (running[layer].state && !running[layer].stopped) Advance(layer, seconds);
        if (!IsAlive()) return;
    }
}

void Animator::FollowTriggers() {
    for (auto& trigger : std::exchange(triggers, {}))
        for (size_t layer = 0; layer < running.size(); ++layer)
            if (auto* to = StateAfter(trigger, layer)) Enter(layer, *to, 0);
}

const AnimationState* Animator::StateAfter(const std::string& trigger, size_t layer) const {
    if (!running[layer].state) return nullptr;
    for (auto& way : running[layer].state->ways)
        if (way.trigger == trigger) return FindState(layer, way.to);
    for (auto& state : animation->layers[layer].states)
        if (state.on == trigger) return &state;
    return nullptr;
}

void Animator::FollowParameters() {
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

void Animator::Advance(size_t layer, double seconds) {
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

    // A method that the clip calls may play another state, which then stays.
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
        // The next state gets the rest of the frame, but two empty clips must not take turns for ever.
        if (length > 0) Advance(layer, step > 0 ? seconds * (to - length) / step : 0);
    }
}

void Animator::CallPoints(const AnimationClip& clip, double from, double to, bool withFrom) {
    for (auto& point : clip.calls) {
        if (point.time > to || point.time < from || (point.time == from && !withFrom)) continue;
        if (!IsAlive() || !GetObject()) return;
        GetObject()->Send(point.method, point.argument.empty() ? std::any() : std::any(point.argument));
    }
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
        Write(TargetOf(track.object), track.value, value);
    }
}

Animator::Target& Animator::TargetOf(const std::string& path) {
    auto [found, isNew] = targets.try_emplace(path);
    if (!isNew) return found->second;
    Ref<Object> object = GetObject();
    if (!path.empty())
        for (auto name : Split(path, '/'))
            if (object) object = object->Find(name);
    if (!object) Log::Error("'{}' animates '{}', which is not there", animation->name, path);
    if (object)
        found->second = {object, object->Get<Renderer>(), object->Get<CanvasGroup>(),
                         object->Get<CanvasRect>()};
    return found->second;
}

float Animator::Read(const Target& target, AnimatedValue value) {
    if (!target.object) return 0;
    const Object& object = *target.object;
    const Vector2 place = target.rect ? target.rect->AnchoredPosition() : object.localPosition.Flat();
    Color color = target.renderer ? target.renderer->color : Color::White();
    switch (value) {
    case AnimatedValue::PositionX:
        return place.x;
    case AnimatedValue::PositionY:
        return place.y;
    case AnimatedValue::PositionZ:
        return object.localPosition.z;
    case AnimatedValue::Rotation:
        return object.LocalRotation();
    case AnimatedValue::Scale:
    case AnimatedValue::ScaleX:
        return object.localScale.x;
    case AnimatedValue::ScaleY:
        return object.localScale.y;
    case AnimatedValue::Alpha:
        return target.group ? target.group->alpha : color.a;
    case AnimatedValue::Red:
        return color.r;
    case AnimatedValue::Green:
        return color.g;
    case AnimatedValue::Blue:
        return color.b;
    case AnimatedValue::Active:
        return object.IsActiveSelf();
    }
    return 0;
}

void Animator::Write(const Target& target, AnimatedValue value, float number) {
    if (!target.object) return;
    Object& object = *target.object;
    auto move = [&](float Vector2::* axis) {
        Vector2 place = target.rect ? target.rect->AnchoredPosition() : object.localPosition.Flat();
        place.*axis = number;
        if (target.rect)
            target.rect->SetAnchoredPosition(place);
        else
            object.localPosition = {place, object.localPosition.z};
    };
    auto paint = [&](float Color::* channel) {
        if (target.renderer) target.renderer->color.*channel = number;
    };
    switch (value) {
    case AnimatedValue::PositionX:
        move(&Vector2::x);
        break;
    case AnimatedValue::PositionY:
        move(&Vector2::y);
        break;
    case AnimatedValue::PositionZ:
        object.localPosition.z = number;
        break;
    case AnimatedValue::Rotation:
        object.SetLocalRotation(number);
        break;
    case AnimatedValue::Scale:
        object.localScale = {number, number, object.localScale.z};
        break;
    case AnimatedValue::ScaleX:
        object.localScale.x = number;
        break;
    case AnimatedValue::ScaleY:
        object.localScale.y = number;
        break;
    case AnimatedValue::Alpha:
        if (target.group)
            target.group->alpha = number;
        else
            paint(&Color::a);
        break;
    case AnimatedValue::Red:
        paint(&Color::r);
        break;
    case AnimatedValue::Green:
        paint(&Color::g);
        break;
    case AnimatedValue::Blue:
        paint(&Color::b);
        break;
    case AnimatedValue::Active:
        object.SetActive(number >= 0.5f);
        break;
    }
}
