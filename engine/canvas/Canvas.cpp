#include "engine/canvas/Canvas.h"

#include "engine/base/MainLoop.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/CanvasMask.h"
#include "engine/canvas/CanvasScrollView.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Display.h"

COMPONENT(Canvas)

// Runs after cameras and objects have moved, and before the layout, which needs the canvas's size.
const StepHook Canvas::fitAllToScreen(Step::Layout, &Canvas::FitAllToScreen, -2);

void Canvas::Fields(Archive& archive) {
    EACH_FIELD(archive, sortingLayer, order, hasOwnOrder, takesPointers, referenceSize, match, fits, camera);
}

Ref<Camera> Canvas::ViewCamera() const { return camera ? camera : Camera::Main(); }

Ref<Canvas> Canvas::Root() const {
    const Ref<Object> parent = GetObject()->Parent();
    const Ref<Canvas> outer = parent ? parent->GetInParents<Canvas>() : nullptr;
    return outer ? outer->Root() : Ref<Canvas>(const_cast<Canvas*>(this));
}

bool Canvas::FillsScreen() const { return referenceSize != Vector2{} && Root() == this; }

Vector2 Canvas::Size() const { return CanvasRect::BoundsOf(*GetObject()).Size(); }

Vector2 Canvas::ScreenSize() const {
    const Ref<Camera> viewCamera = ViewCamera();
    return viewCamera ? viewCamera->PixelSize() : Display::Size();
}

float Canvas::ScaleFactor() const {
    if (FillsScreen()) {
        const Vector2 factors = ScreenSize() / referenceSize;
        if (fits) return std::min(factors.x, factors.y);
        // With a match of 0, only the screen's width counts, and with 1, only its height.
        return std::pow(factors.x, 1 - match) * std::pow(factors.y, match);
    }
    const Ref<Camera> viewCamera = ViewCamera();
    if (!viewCamera) return 1;
    const float visibleHeight = 2 * viewCamera->halfHeight; // in the world
    return GetObject()->Scale().x * ScreenSize().y / visibleHeight;
}

Rect Canvas::PixelRect() const {
    const Ref<Camera> viewCamera = ViewCamera();
    if (!viewCamera) return {0, 0, ScreenSize().x, ScreenSize().y};
    return PixelRectOf(*GetObject(), *viewCamera);
}

Rect Canvas::PixelRectOf(const Object& object, const Camera& camera) {
    const Rect bounds = object.ToWorld().Bounds(CanvasRect::BoundsOf(object));
    const Vector2 lowerLeft = camera.WorldToScreen(bounds.Position());
    const Vector2 upperRight = camera.WorldToScreen({bounds.Right(), bounds.Bottom()});
    return {lowerLeft.x, lowerLeft.y, upperRight.x - lowerLeft.x, upperRight.y - lowerLeft.y};
}

// Whether a mask around the object hides it at this point.
static bool IsMaskedAt(const Object& object, Vector2 worldPoint) {
    for (const Object* current = &object; current; current = current->Parent().Get()) {
        const bool isAround = current != &object; // a mask only clips what's below its object
        const Ref<CanvasMask> mask = current->Get<CanvasMask>();
        if (isAround && mask && mask->IsEnabled() && !mask->Contains(worldPoint)) return true;
        const Ref<Canvas> canvas = current->Get<Canvas>();
        if (canvas && canvas->hasOwnOrder) return false; // masks further out don't clip such a canvas
    }
    return false;
}

bool Canvas::CanBeTouched(const Object& object, Vector2 worldPoint) {
    const Ref<Canvas> innermost = object.GetInParents<Canvas>();
    if (!innermost || !innermost->takesPointers || IsMaskedAt(object, worldPoint)) return false;
    for (const Object* current = &object; current; current = current->Parent().Get()) {
        const Ref<Canvas> canvas = current->Get<Canvas>();
        if (canvas && !canvas->IsEnabled()) return false;
        const Ref<CanvasGroup> group = current->Get<CanvasGroup>();
        const bool letsTouchesThrough = group && group->IsEnabled() && !group->blocksHits;
        if (letsTouchesThrough) return false;
        // While a scroll view moves fast, touching its content only stops it.
        const bool isContent = current != &object;
        const Ref<CanvasScrollView> scrollView = current->Get<CanvasScrollView>();
        if (isContent && scrollView && scrollView->CatchesFingers()) return false;
    }
    return true;
}

void Canvas::Prepared() {
    if (!GetObject()->Get<CanvasRect>()) {
        const auto rect = GetObject()->Add<CanvasRect>();
        if (Root() != this) rect->SetAnchors({{0, 0}, {1, 1}}); // fills its parent
    }
    FitToScreen();
}

void Canvas::Enabled() {
    active.push_back(this);
    FitToScreen();
}

void Canvas::Disabled() { std::erase(active, this); }

void Canvas::FitAllToScreen() {
    for (Canvas* canvas : std::vector(active)) canvas->FitToScreen();
}

void Canvas::FitToScreen() {
    if (!FillsScreen()) return;
    const float pixelsPerUnit = ScaleFactor();
    GetObject()->Get<CanvasRect>()->SetSize(ScreenSize() / pixelsPerUnit);
    if (const Ref<Camera> viewCamera = ViewCamera()) PlaceInFrontOf(*viewCamera, pixelsPerUnit);
}

void Canvas::PlaceInFrontOf(const Camera& viewCamera, float pixelsPerUnit) {
    Object& object = *GetObject();
    const Vector3 parentScale = object.Parent() ? object.Parent()->Scale() : Vector3(1, 1, 1);
    if (parentScale.x == 0 || parentScale.y == 0) return;
    const float visibleHeight = 2 * viewCamera.halfHeight;                   // in the world
    const float worldScale = pixelsPerUnit * visibleHeight / ScreenSize().y; // the length of a canvas unit
    object.localScale = {worldScale / parentScale.x, worldScale / parentScale.y, 1};
    object.SetRotation(viewCamera.GetObject()->Rotation());

    // First puts the canvas's pivot in front of the camera, then moves the canvas so that its center is there
    // instead.
    object.SetPosition(viewCamera.GetObject()->Position());
    const Vector2 pivotToCenter = CanvasRect::BoundsOf(object).Center(); // in canvas units
    const Vector2 centeredPosition = object.ToWorld()(-pivotToCenter);
    object.SetPosition({centeredPosition, object.Position().z});
}

void Canvas::Compose(WorldOrder& world) {
    const bool isNested = Root() != this;
    if (isNested && !hasOwnOrder) return;
    if (isNested) world.LeaveGroups();
    world.Group(sortingLayer, order, WorldOrder::TieBreak::Tree);
}
