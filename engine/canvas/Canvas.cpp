#include "engine/canvas/Canvas.h"

#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasMask.h"
#include "engine/canvas/CanvasScrollView.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"

COMPONENT(Canvas)

// After cameras and objects have moved, before layout.
const StepHook Canvas::follow(Step::Layout, &Canvas::FollowAll, -2);

void Canvas::Fields(Archive& archive) {
    EACH_FIELD(archive, sortingLayer, order, hasOwnOrder, takesPointers, referenceSize, match, fits, camera);
}

Ref<Camera> Canvas::SeenBy() const { return camera ? camera : Camera::Main(); }

Ref<Canvas> Canvas::Root() const {
    const Ref<Object> parent = GetObject()->Parent();
    const Ref<Canvas> around = parent ? parent->GetInParents<Canvas>() : nullptr;
    return around ? around->Root() : Ref<Canvas>(const_cast<Canvas*>(this));
}

bool Canvas::FillsScreen() const { return referenceSize != Vector2{} && Root() == this; }

Vector2 Canvas::Size() const { return CanvasRect::BoundsOf(*GetObject()).Size(); }

Vector2 Canvas::ScreenSize() const {
    const Ref<Camera> seenBy = SeenBy();
    return seenBy ? seenBy->PixelSize() : Display::Size();
}

float Canvas::ScaleFactor() const {
    if (FillsScreen()) {
        const Vector2 factors = ScreenSize() / referenceSize;
        if (fits) return std::min(factors.x, factors.y);
        return std::pow(factors.x, 1 - match) * std::pow(factors.y, match);
    }
    const Ref<Camera> seenBy = SeenBy();
    return seenBy ? GetObject()->Scale().x * ScreenSize().y / (2 * seenBy->halfHeight) : 1;
}

Rect Canvas::PixelRect() const {
    const Ref<Camera> seenBy = SeenBy();
    if (!seenBy) return {0, 0, ScreenSize().x, ScreenSize().y};
    return PixelRectOf(*GetObject(), *seenBy);
}

Rect Canvas::PixelRectOf(const Object& object, const Camera& camera) {
    const Rect bounds = object.ToWorld().Bounds(CanvasRect::BoundsOf(object));
    const Vector2 lower = camera.WorldToScreen(bounds.Position()),
                  upper = camera.WorldToScreen({bounds.Right(), bounds.Bottom()});
    return {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
}

bool Canvas::Reaches(const Object& object, Vector2 point) {
    bool isCut = true, isInCanvas = false;
    for (const Object* at = &object; at; at = at->Parent().Get()) {
        const auto group = at->Get<CanvasGroup>();
        if (group && group->IsEnabled() && !group->blocksHits) return false;
        const auto mask = isCut && at != &object ? at->Get<CanvasMask>() : nullptr;
        if (mask && mask->IsEnabled() && !mask->Contains(point)) return false;
        const auto view = at != &object ? at->Get<CanvasScrollView>() : nullptr;
        if (view && view->CatchesFingers()) return false;
        const auto canvas = at->Get<Canvas>();
        if (!canvas) continue;
        if (!canvas->IsEnabled() || (!isInCanvas && !canvas->takesPointers)) return false;
        isInCanvas = true;
        isCut = isCut && !canvas->hasOwnOrder;
    }
    return isInCanvas;
}

void Canvas::Prepared() {
    if (!GetObject()->Get<CanvasRect>()) {
        const auto rect = GetObject()->Add<CanvasRect>();
        if (Root() != this) rect->SetAnchors({{0, 0}, {1, 1}});
    }
    Follow();
}

void Canvas::Enabled() {
    active.push_back(this);
    Follow();
}

void Canvas::Disabled() { std::erase(active, this); }

void Canvas::FollowAll() {
    for (Canvas* canvas : std::vector(active)) canvas->Follow();
}

void Canvas::Follow() {
    if (!FillsScreen()) return;
    const float pixelsPerUnit = ScaleFactor();
    const Ref<CanvasRect> rect = GetObject()->Get<CanvasRect>();
    rect->SetSize(ScreenSize() / pixelsPerUnit);
    const Ref<Camera> seenBy = SeenBy();
    if (!seenBy) return;
    Object& object = *GetObject();
    const float scale = pixelsPerUnit * 2 * seenBy->halfHeight / ScreenSize().y;
    const Vector3 around = object.Parent() ? object.Parent()->Scale() : Vector3(1, 1, 1);
    if (around.x == 0 || around.y == 0) return;
    object.localScale = {scale / around.x, scale / around.y, 1};
    object.SetRotation(seenBy->GetObject()->Rotation());
    const Vector2 center = rect->Bounds().Center();
    object.SetPosition(seenBy->GetObject()->Position());
    object.SetPosition({object.ToWorld()(-center), object.Position().z});
}

void Canvas::Compose(WorldOrder& world) {
    const bool isNested = Root() != this;
    if (isNested && !hasOwnOrder) return;
    if (isNested) world.LiftOut();
    world.Group(sortingLayer, order, WorldOrder::Within::Tree);
}
