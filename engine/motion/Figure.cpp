#include "engine/motion/Figure.h"

#include "engine/base/Log.h"
#include "engine/base/Nearest.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"

#include <fmt/core.h>

DATA_ASSET(FigureDrawing)
COMPONENT(Figure)

// How long a part takes to get most of the way from the old move's pose to the new one's.
constexpr float CatchUpTime = 0.09f; // seconds

namespace {
// Fades a part and everything below it.
class Fading : public Component {
public:
    float alpha = 1;

private:
    void Compose(WorldOrder& world) override { world.Fade(alpha); }
};
} // namespace

void FigureDrawing::Fields(Archive& archive) {
    Animation::Fields(archive);
    archive("size", size);
    archive("center", center);
    archive("looks", looks);
    archive("switches", switches);
    archive("on", switchesOnByDefault);
    archive("colors", colors);
    archive("numbers", numbers);
}

void Figure::Fields(Archive& archive) {
    archive("drawing", drawing);
    if (!drawing) drawing = std::make_shared<FigureDrawing>(); // an empty one; the error has been reported
    archive("look", look);
    if (!look.empty() && !std::ranges::count(drawing->looks, look, &FigureLook::name))
        archive.Report(fmt::format("'{}' has no look '{}'", drawing->name, look));
    archive("speed", speed);
    archive("sortingLayer", sortingLayer);
    archive("order", order);
}

void Figure::Prepared() {
    if (!body) Build();
}

void Figure::SetDrawing(Asset<FigureDrawing> newDrawing) {
    drawing = std::move(newDrawing);
    if (body || IsActive()) Build();
}

void Figure::SetLook(const std::string& name) {
    if (!std::ranges::count(drawing->looks, name, &FigureLook::name)) return;
    look = name;
    if (body) Build();
}

void Figure::Build() {
    if (drawing->looks.empty()) return;
    const auto found = std::ranges::find(drawing->looks, look, &FigureLook::name);
    const FigureLook& newLook = found == drawing->looks.end() ? drawing->looks.front() : *found;
    if (!newLook.parts) return;
    look = newLook.name;
    if (body) body->Destroy();
    body = newLook.parts->Instantiate(GetObject());
    AddJoints(); // before switches and moves change the parts, since it reads how they're drawn

    parameters.clear(); // turns off all switches
    for (auto& name : drawing->switchesOnByDefault) SetSwitch(name, true);
    UseAnimation(drawing); // a drawing is an Animation, which contains the figure's moves
    EnterFirstStates();
    const bool arePicturesLoaded = SpriteRenderer::Prepare(*body);
    if (arePicturesLoaded) FinishLoading(); // if they aren't, Advance checks again in each frame
}

void Figure::FinishLoading() {
    if (isLoaded) return;
    isLoaded = true;
    loaded();
}

// Tracks of different clips that move the same value share a joint.
void Figure::AddJoints() {
    joints.clear();
    jointIndexes.clear();
    std::map<std::pair<std::string, AnimatedValue>, size_t> indexByValue;
    for (auto& clip : drawing->clips)
        for (auto& track : clip.tracks) {
            const auto [entry, isNew] = indexByValue.try_emplace({track.object, track.value}, joints.size());
            if (isNew) joints.push_back(JointFor(track));
            jointIndexes[&track] = entry->second;
        }
}

Figure::Joint Figure::JointFor(const AnimationTrack& track) const {
    const AnimatedObject part(Part(track.object));
    // Fading multiplies the alpha in the drawing by that of the joint, which is 1 without any move.
    const float valueInDrawing = track.value == AnimatedValue::Alpha ? 1 : part.Read(track.value);
    return {.part = part,
            .animatedValue = track.value,
            .valueInDrawing = valueInDrawing,
            .shown = valueInDrawing};
}

void Figure::WhenLoaded(const Kept& owner, std::function<void()> handler) {
    loaded.RemoveAllOf(owner);
    if (isLoaded)
        handler();
    else
        loaded.Add(owner, std::move(handler));
}

// --- Names ---

Ref<Object> Figure::Part(const std::string& name) const { return body ? body->Find(name) : nullptr; }

bool Figure::Fire(const std::string& trigger) {
    SetTrigger(trigger);
    // The states of a figure have no `ways`, which could have triggers, too.
    std::vector<std::string> knownTriggers;
    for (auto& layer : drawing->layers)
        for (auto& state : layer.states) knownTriggers.push_back(state.on);
    const bool hasMove = std::ranges::count(knownTriggers, trigger) > 0;
    if (hasMove) return true;
    Log::Error("The figure '{}' has no move on '{}'{}", drawing->name, trigger,
               NearestNameHint(trigger, knownTriggers));
    return false;
}

void Figure::SetSwitch(const std::string& name, bool on) {
    SetParameter(name, on);
    for (auto& entry : drawing->switches) {
        if (entry.name != name) continue;
        const bool isVisible = on != entry.isVisibleWhileOff;
        if (auto part = Part(entry.part)) part->SetActive(isVisible);
    }
}

void Figure::SetColor(const std::string& name, Color color) {
    for (auto& entry : drawing->colors) {
        if (entry.name != name) continue;
        if (auto part = Part(entry.part))
            for (auto& renderer : part->GetAllBelow<Renderer>(Object::Among::All)) renderer->color = color;
    }
}

Color Figure::GetColor(const std::string& name) const {
    for (auto& entry : drawing->colors) {
        if (entry.name != name) continue;
        if (auto part = Part(entry.part))
            if (auto renderer = part->GetBelow<Renderer>(Object::Among::All)) return renderer->color;
    }
    return Color::Clear();
}

float Figure::GetNumber(const std::string& name) const {
    for (auto& entry : drawing->numbers) {
        if (entry.name != name) continue;
        if (auto part = Part(entry.part)) return Measure(*part, entry.value);
    }
    return 0;
}

// In the world, y is up and angles are counterclockwise. In drawings, it's the other way around.
float Figure::Measure(const Object& part, AnimatedValue value) const {
    const Affine toFigure = GetObject()->ToWorld().Inverse() * part.ToWorld();
    const Vector2 position = toFigure({0, 0});
    if (value == AnimatedValue::Rotation) {
        const Vector2 direction = toFigure({1, 0}) - position;
        return -SignedAngle({1, 0}, direction);
    }
    return value == AnimatedValue::PositionX ? position.x : -position.y;
}

Rect Figure::Bounds() const {
    const Vector2 corner = drawing->center - drawing->size / 2;
    return GetObject()->ToWorld().Bounds({corner.x, corner.y, drawing->size.x, drawing->size.y});
}

// --- Moves ---

void Figure::Enter(size_t layer, const AnimationState& state) {
    MarkChangedJoints(layer); // the joints that the old move lets go of
    AnimationPlayer::Enter(layer, state);
    MarkChangedJoints(layer); // the joints that the new move takes over
    // Idle moves start anywhere in their clip, so that several figures don't move in sync.
    Playback& playback = running[layer];
    const bool isIdle = state.on.empty() && playback.clip->loop;
    if (isIdle) playback.time = Random::Range(0.f, playback.clip->Length());
}

void Figure::MarkChangedJoints(size_t layer) {
    if (!running[layer].clip) return;
    for (auto& track : running[layer].clip->tracks) joints[jointIndexes.at(&track)].hasChangedMove = true;
}

void Figure::Advance(double seconds) {
    if (!isLoaded && body && SpriteRenderer::Prepare(*body)) FinishLoading();
    AnimationPlayer::Advance(seconds);
    if (IsAlive()) Pose(float(seconds));
}

void Figure::FindTargets() {
    for (Joint& joint : joints) joint.target = joint.valueInDrawing; // unless a clip moves it
    // Later layers override earlier ones.
    for (const Playback& playback : running) {
        if (!playback.clip) continue;
        for (auto& track : playback.clip->tracks) {
            Joint& joint = joints[jointIndexes.at(&track)];
            joint.target = joint.TargetFor(track.curve(float(playback.time)));
        }
    }
}

// Clips move parts relative to how they're drawn.
float Figure::Joint::TargetFor(float clipValue) const {
    switch (animatedValue) {
    case AnimatedValue::PositionX:
    case AnimatedValue::PositionY:
    case AnimatedValue::Rotation:
        return valueInDrawing + clipValue;
    case AnimatedValue::ScaleX:
    case AnimatedValue::ScaleY:
        return valueInDrawing * clipValue;
    default:
        return clipValue;
    }
}

static void Fade(Object& part, float alpha) {
    auto fading = part.Get<Fading>();
    if (!fading) fading = part.Add<Fading>();
    fading->alpha = alpha;
}

void Figure::Pose(float seconds) {
    FindTargets();
    for (Joint& joint : joints) {
        joint.FollowTarget(seconds);
        if (!joint.part.object) continue;
        if (joint.animatedValue == AnimatedValue::Alpha)
            Fade(*joint.part.object, joint.shown);
        else
            joint.part.Write(joint.animatedValue, joint.shown);
    }
}

void Figure::Joint::FollowTarget(float seconds) {
    if (animatedValue == AnimatedValue::Active) { // either on or off, with nothing in between
        shown = target;
        return;
    }
    const float previouslyShown = shown;
    // A part that a new move takes over goes on from where it is, and keeps its momentum for a while.
    if (hasChangedMove) {
        hasChangedMove = false;
        lag = Difference(target, shown); // so that target + lag is what's shown already
        lagSpeed = speed;                // as if the target stood still
    }
    lag = SmoothDamp(lag, 0, lagSpeed, CatchUpTime, seconds);
    shown = target + lag;
    if (seconds > 0) speed = Difference(previouslyShown, shown) / seconds;
}

float Figure::Joint::Difference(float from, float to) const {
    if (animatedValue != AnimatedValue::Rotation) return to - from;
    // From -180 to 180 degrees.
    return WrapAngle(to - from + 180) - 180;
}
