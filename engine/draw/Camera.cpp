#include "engine/draw/Camera.h"
#include "engine/draw/DepthOfField.h"
#include "engine/draw/Display.h"
#include "engine/draw/Painter.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>

COMPONENT(Camera)

static const DrawHook drawTextures(DrawHook::Textures, [](Painter& painter) {
    Camera::DrawAll(painter, Camera::Output::Texture);
});
static const DrawHook drawScreen(DrawHook::World,
                                 [](Painter& painter) { Camera::DrawAll(painter, Camera::Output::Screen); });

void Camera::Fields(Archive& archive) { EACH_FIELD(archive, halfHeight, order, background, layers); }

void Camera::Enabled() {
    auto isOlder = [](const Camera* a, const Camera* b) { return a->serial < b->serial; };
    active.insert(std::ranges::upper_bound(active, this, isOlder), this);
}

void Camera::Disabled() { std::erase(active, this); }

Ref<Camera> Camera::Main() {
    auto main = std::ranges::find(active, nullptr, &Camera::target);
    return main == active.end() ? nullptr : Ref<Camera>(*main);
}

std::vector<Camera*> Camera::InOrder(Output output) {
    std::vector<Camera*> cameras;
    for (Camera* camera : active) {
        const Output own = camera->target ? Output::Texture : Output::Screen;
        if (own == output) cameras.push_back(camera);
    }
    const auto sortKey = [](const Camera* camera) { return std::pair(camera->order, camera->serial); };
    std::ranges::sort(cameras, {}, sortKey);
    return cameras;
}

std::vector<Ref<Camera>> Camera::OnScreen() {
    const std::vector<Camera*> cameras = InOrder(Output::Screen);
    return {cameras.begin(), cameras.end()};
}

Vector2 Camera::PixelSize() const { return target ? target->Size() : Display::Size(); }

Affine Camera::ToScreen() const {
    const Vector2 size = PixelSize();
    const float pixelsPerUnit = size.y / (2 * halfHeight);
    const Affine toPixels = Affine::Move(size / 2) * Affine::Scale({pixelsPerUnit, -pixelsPerUnit});
    // The last transform applies first: it moves the camera's position to the origin.
    return toPixels * Affine::Turn(-GetObject()->Rotation()) * Affine::Move(-GetObject()->Position().Flat());
}

Vector3 Camera::ScreenToWorld(Vector2 screen, float depth) const {
    Vector2 world = ToScreen().Inverse()({screen.x, PixelSize().y - screen.y});
    return {world, GetObject()->Position().z + depth};
}

Vector2 Camera::WorldToScreen(Vector3 world) const {
    Vector2 screen = ToScreen()(world.Flat());
    return {screen.x, PixelSize().y - screen.y};
}

bool Camera::Shows(const Object& object) const {
    if (onlyObject && !object.IsSelfOrBelow(*onlyObject)) return false;
    return layers.empty() || std::ranges::find(layers, object.layer) != layers.end();
}

bool Camera::Sees(const Renderer& renderer) const { return Sees(renderer, renderer.ToWorld()); }

bool Camera::Sees(const Renderer& renderer, const Affine& toWorld) const {
    if (!Shows(*renderer.GetObject())) return false;
    const Vector2 size = PixelSize();
    const Rect boundsOnScreen = (ToScreen() * toWorld).Bounds(renderer.OwnBounds());
    return Rect{0, 0, size.x, size.y}.Overlaps(boundsOnScreen);
}

static constexpr int NoClip = WorldOrder::NoClip;

// The clip and those around it, outermost first.
static std::vector<int> WithEnclosingClips(int clip, const WorldOrder& world) {
    std::vector<int> clips;
    while (clip != NoClip) {
        clips.insert(clips.begin(), clip);
        clip = world.Clips()[size_t(clip)].enclosingClip;
    }
    return clips;
}

// Makes this clip and those around it the only ones that apply to the painter. `applied` lists the
// painter's clips, outermost first, before and after the call.
static void SwitchClip(int clip, std::vector<int>& applied, Painter& painter, const WorldOrder& world) {
    const std::vector<int> wanted = WithEnclosingClips(clip, world);
    // The outer clips that both lists share stay in place.
    const auto firstDifferent = std::ranges::mismatch(applied, wanted).in1;
    const auto sharedCount = size_t(firstDifferent - applied.begin());
    while (applied.size() > sharedCount) {
        painter.PopClip();
        applied.pop_back();
    }
    for (size_t i = sharedCount; i < wanted.size(); i++) {
        world.Clips()[size_t(wanted[i])].push(painter);
        applied.push_back(wanted[i]);
    }
}

void Camera::DrawWorld(Painter& painter, const Target& into, const WorldOrder& world) const {
    const Vector2 size = PixelSize();
    painter.Begin(into);
    painter.Draw(Box{.rect = {0, 0, size.x, size.y}, .color = background});
    painter.PushTransform(ToScreen());
    std::vector<int> appliedClips;
    for (const auto& entry : world.Entries()) {
        if (!Sees(*entry.renderer, entry.toWorld)) continue;
        SwitchClip(entry.clip, appliedClips, painter, world);
        painter.PushTransform(entry.toWorld);
        painter.PushAlpha(entry.alpha);
        entry.renderer->Draw(painter);
        painter.PopAlpha();
        painter.PopTransform();
    }
    SwitchClip(NoClip, appliedClips, painter, world);
    painter.End();
}

// Draws the world through the DepthOfField next to the camera, if there is one.
void Camera::Draw(Painter& painter, const Target& into,
                  const std::shared_ptr<const WorldOrder>& world) const {
    // The lens may draw the world later in this frame, so the lambda keeps it alive.
    const auto drawWorld = [this, &painter, world](const Target& surface) {
        DrawWorld(painter, surface, *world);
    };
    const Ref<DepthOfField> lens = GetObject()->Get<DepthOfField>();
    if (lens && lens->IsActive())
        lens->Draw(painter, into, drawWorld);
    else
        drawWorld(into);
}

void Camera::DrawAll(Painter& painter, Output output) {
    const std::vector<Camera*> cameras = InOrder(output);
    if (cameras.empty()) return;
    // `world` is shared, since textures are drawn later in this frame. The painter and the cameras still
    // exist then.
    const auto world = std::make_shared<const WorldOrder>();
    for (const Camera* camera : cameras) {
        const auto draw = [camera, &painter, world](const Target& into) {
            camera->Draw(painter, into, world);
        };
        if (output == Output::Texture)
            camera->target->Paint(painter, draw);
        else
            draw(Display::Screen());
    }
}
