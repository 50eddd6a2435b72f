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
    EACH_FIELD(archive, size, center, looks, switches, on, colors, numbers);
}

void Figure::Fields(Archive& archive) {
    archive("drawing", drawing);
    if (!drawing) drawing = std::make_shared<FigureDrawing>(); // error already reported; use an empty one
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
    auto found = std::ranges::find(drawing->looks, look, &FigureLook::name);
    if (found == drawing->looks.end()) found = drawing->looks.begin();
    if (found == drawing->looks.end() || !found->parts) return;
    look = found->name;
    if (body) body->Destroy();
    body = found->parts->Instantiate(GetObject());
    AddJoints();

    parameters.clear();
    for (auto& name : drawing->on) Set(name, true);
    Begin(drawing);
    EnterFirstStates();
    if (SpriteRenderer::Prepare(*body)) isLoaded = true;
}

void Figure::AddJoints() {
    joints.clear();
    jointOf.clear();
    std::map<std::pair<std::string, AnimatedValue>, size_t> places;
    for (auto& clip : drawing->clips)
        for (auto& track : clip.tracks) {
            auto [place, isNew] = places.try_emplace({track.object, track.value}, joints.size());
            jointOf[&track] = place->second;
            if (!isNew) continue;
            const AnimatedObject part(Part(track.object));
            const float drawn = track.value == AnimatedValue::Alpha ? 1 : part.Read(track.value);
            joints.push_back({.part = part, .value = track.value, .drawn = drawn, .shown = drawn});
        }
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
    std::vector<std::string> known;
    for (auto& layer : drawing->layers)
        for (auto& state : layer.states) known.push_back(state.on);
    const bool isKnown = std::ranges::count(known, trigger) > 0;
    if (!isKnown)
        Log::Error("The figure '{}' has no move on '{}'{}", drawing->name, trigger,
                   ButNearest(trigger, known));
    return isKnown;
}

void Figure::Set(const std::string& name, bool on) {
    SetParameter(name, on);
    for (auto& one : drawing->switches)
        if (auto part = one.name == name ? Part(one.part) : nullptr) part->SetActive(on != one.isOff);
}

void Figure::SetColor(const std::string& name, Color color) {
    for (auto& one : drawing->colors)
        if (auto part = one.name == name ? Part(one.part) : nullptr)
            for (auto& renderer : part->GetAllBelow<Renderer>(Object::Among::All)) renderer->color = color;
}

Color Figure::GetColor(const std::string& name) const {
    for (auto& one : drawing->colors)
        if (auto part = one.name == name ? Part(one.part) : nullptr)
            if (auto renderer = part->GetBelow<Renderer>(Object::Among::All)) return renderer->color;
    return Color::Clear();
}

float Figure::Number(const std::string& name) const {
    for (auto& one : drawing->numbers)
        if (auto part = one.name == name ? Part(one.part) : nullptr) {
            const Affine toFigure = GetObject()->ToWorld().Inverse() * part->ToWorld();
            const Vector2 place = toFigure({0, 0}), ahead = toFigure({1, 0}) - place;
            if (one.value == AnimatedValue::Rotation) return -SignedAngle({1, 0}, ahead);
            return one.value == AnimatedValue::PositionX ? place.x : -place.y;
        }
    return 0;
}

Rect Figure::Bounds() const {
    const Vector2 corner = drawing->center - drawing->size / 2;
    return GetObject()->ToWorld().Bounds({corner.x, corner.y, drawing->size.x, drawing->size.y});
}

// --- Moves ---

void Figure::Enter(size_t layer, const AnimationState& state, double time) {
    auto take = [&] {
        if (running[layer].clip)
            for (auto& track : running[layer].clip->tracks) joints[jointOf.at(&track)].isTaken = true;
    };
    take();
    AnimationPlayer::Enter(layer, state, time);
    take();
    // Keeps idle figures from moving in sync.
    Running& now = running[layer];
    if (state.on.empty() && now.clip->loop) now.time = Random::Range(0.f, now.clip->Length());
}

void Figure::Advance(double seconds) {
    if (!isLoaded && body && SpriteRenderer::Prepare(*body)) {
        isLoaded = true;
        loaded();
    }
    AnimationPlayer::Advance(seconds);
    if (IsAlive()) Pose(float(seconds));
}

void Figure::Pose(float seconds) {
    for (Joint& joint : joints) joint.wanted = joint.drawn;
    for (const Running& layer : running) {
        if (!layer.clip) continue;
        for (auto& track : layer.clip->tracks) {
            Joint& joint = joints[jointOf.at(&track)];
            const float number = track.curve(float(layer.time));
            switch (joint.value) {
            case AnimatedValue::PositionX:
            case AnimatedValue::PositionY:
            case AnimatedValue::Rotation:
                joint.wanted = joint.drawn + number;
                break;
            case AnimatedValue::ScaleX:
            case AnimatedValue::ScaleY:
                joint.wanted = joint.drawn * number;
                break;
            default:
                joint.wanted = number;
            }
        }
    }
    for (Joint& joint : joints) {
        joint.Follow(seconds);
        if (!joint.part.object) continue;
        if (joint.value != AnimatedValue::Alpha) {
            joint.part.Write(joint.value, joint.shown);
            continue;
        }
        auto fading = joint.part.object->Get<Fading>();
        if (!fading) fading = joint.part.object->Add<Fading>();
        fading->alpha = joint.shown;
    }
}

// Angles take the shorter way around.
float Figure::Joint::Way(float from, float to) const {
    return value == AnimatedValue::Rotation ? WrapAngle(to - from + 180) - 180 : to - from;
}

void Figure::Joint::Follow(float seconds) {
    const float before = shown;
    if (value == AnimatedValue::Active) {
        shown = wanted;
        return;
    }
    // When a new move takes over a part, the part keeps its old momentum for a moment.
    if (std::exchange(isTaken, false)) behind = Way(wanted, shown), closing = speed;
    behind = SmoothDamp(behind, 0, closing, CatchUpTime, seconds);
    shown = wanted + behind;
    if (seconds > 0) speed = Way(before, shown) / seconds;
}
