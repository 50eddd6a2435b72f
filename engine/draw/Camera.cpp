#include "engine/draw/Camera.h"
#include "engine/draw/DepthOfField.h"
#include "engine/draw/Display.h"
#include "engine/draw/Painter.h"
#include "engine/draw/WorldOrder.h"

#include <algorithm>

COMPONENT(Camera)

static const DrawHook drawTextures(DrawHook::Textures,
                                   [](Painter& painter) { Camera::DrawAll(painter, true); });
static const DrawHook drawScreen(DrawHook::World, [](Painter& painter) { Camera::DrawAll(painter, false); });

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

std::vector<Camera*> Camera::InOrder(bool intoTextures) {
    std::vector<Camera*> all;
    for (Camera* camera : active)
        if (bool(camera->target) == intoTextures) all.push_back(camera);
    std::ranges::sort(all, {}, [](const Camera* camera) { return std::pair(camera->order, camera->serial); });
    return all;
}

std::vector<Ref<Camera>> Camera::OnScreen() {
    auto all = InOrder(false);
    return {all.begin(), all.end()};
}

Vector2 Camera::PixelSize() const { return target ? target->Size() : Display::Size(); }

Affine Camera::ToScreen() const {
    Vector2 size = PixelSize();
    float scale = size.y / (2 * halfHeight);
    return Affine::Move(size / 2) * Affine::Scale({scale, -scale}) * Affine::Turn(-GetObject()->Rotation()) *
           Affine::Move(-GetObject()->Position().Flat());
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
    if (only && !object.IsBelow(*only)) return false;
    return layers.empty() || std::ranges::find(layers, object.layer) != layers.end();
}

bool Camera::Sees(const Renderer& renderer) const { return Sees(renderer, renderer.ToWorld()); }

bool Camera::Sees(const Renderer& renderer, const Affine& toWorld) const {
    if (!Shows(*renderer.GetObject())) return false;
    Vector2 size = PixelSize();
    return Rect{0, 0, size.x, size.y}.Overlaps((ToScreen() * toWorld).Bounds(renderer.OwnBounds()));
}

void Camera::Draw(Painter& painter, const Target& into, const WorldOrder& world) const {
    Vector2 size = PixelSize();
    painter.Begin(into);
    painter.Draw(Box{.rect = {0, 0, size.x, size.y}, .color = background});
    painter.PushTransform(ToScreen());
    std::vector<int> cuts; // currently applied, each nested in the previous one
    auto cut = [&](int by) {
        std::vector<int> wanted;
        for (; by >= 0; by = world.Cuts()[size_t(by)].around) wanted.insert(wanted.begin(), by);
        const size_t common = size_t(std::ranges::mismatch(cuts, wanted).in1 - cuts.begin());
        for (; cuts.size() > common; cuts.pop_back()) painter.PopClip();
        for (; cuts.size() < wanted.size(); cuts.push_back(wanted[cuts.size()]))
            world.Cuts()[size_t(wanted[cuts.size()])].begin(painter);
    };
    for (const auto& thing : world.Things()) {
        if (!Sees(*thing.renderer, thing.toWorld)) continue;
        cut(thing.cut);
        painter.PushTransform(thing.toWorld);
        painter.PushAlpha(thing.alpha);
        thing.renderer->Draw(painter);
        painter.PopAlpha();
        painter.PopTransform();
    }
    cut(-1);
    painter.End();
}

void Camera::DrawAll(Painter& painter, bool intoTextures) {
    auto cameras = InOrder(intoTextures);
    if (cameras.empty()) return;
    auto world = std::make_shared<const WorldOrder>();
    for (const Camera* camera : cameras) {
        auto see = [&painter, camera, world](const Target& into) { camera->Draw(painter, into, *world); };
        const Ref<DepthOfField> lens = camera->GetObject()->Get<DepthOfField>();
        auto draw = [&painter, see, lens](const Target& into) {
            if (lens && lens->IsActive())
                lens->Draw(painter, into, see);
            else
                see(into);
        };
        if (intoTextures)
            camera->target->Paint(painter, draw);
        else
            draw(Display::Screen());
    }
}
