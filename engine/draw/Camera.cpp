#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Renderer.h"

#include <algorithm>
#include <map>
#include <tuple>

COMPONENT(Camera)

static const DrawHook drawTextures(DrawHook::Textures,
                                   [](Painter& painter) { Camera::DrawAll(painter, true); });
static const DrawHook drawScreen(DrawHook::World, [](Painter& painter) { Camera::DrawAll(painter, false); });

void Camera::Fields(Archive& archive) {
    archive("halfHeight", halfHeight);
    archive("order", order);
    archive("background", background);
    archive("layers", layers);
}

void Camera::Enabled() { active.push_back(this); }

void Camera::Disabled() { std::erase(active, this); }

Ref<Camera> Camera::Main() {
    auto main = std::ranges::find(active, nullptr, &Camera::target);
    return main == active.end() ? nullptr : Ref<Camera>(*main);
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

bool Camera::Sees(const Renderer& renderer) const {
    if (!layers.empty() && std::ranges::find(layers, renderer.GetObject()->layer) == layers.end())
        return false;
    Vector2 size = PixelSize();
    return Rect{0, 0, size.x, size.y}.Overlaps(ToScreen().Bounds(renderer.Bounds()));
}

void Camera::Draw(Painter& painter) const {
    std::multimap<std::tuple<SortingLayer, int, float>, Renderer*> seen;
    for (Renderer* renderer : Renderer::active)
        if (Sees(*renderer))
            seen.insert(
                {{renderer->sortingLayer, renderer->order, -renderer->GetObject()->Position().z}, renderer});

    Vector2 size = PixelSize();
    painter.Begin(target ? target->AsTarget() : Display::Screen());
    painter.Draw(Box{.rect = {0, 0, size.x, size.y}, .color = background});
    painter.PushTransform(ToScreen());
    for (const auto& [place, renderer] : seen) {
        painter.PushTransform(renderer->ToWorld());
        renderer->Draw(painter);
        painter.PopTransform();
    }
    painter.End();
}

void Camera::DrawAll(Painter& painter, bool intoTextures) {
    std::multimap<int, const Camera*> cameras;
    for (const Camera* camera : active)
        if (bool(camera->target) == intoTextures) cameras.emplace(camera->order, camera);
    for (const auto& [order, camera] : cameras) {
        if (intoTextures) camera->target->AsTarget().Fill(Color::Clear());
        camera->Draw(painter);
    }
}
