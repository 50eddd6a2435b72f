#include "engine/canvas/ScratchCard.h"
#include "engine/draw/Band.h"
#include "engine/draw/Stamp.h"
#include "engine/input/Input.h"

COMPONENT(ScratchCard)

static constexpr int Rows = 40; // of squares used for counting

static float DistanceToLine(Vector2 point, Vector2 from, Vector2 to) {
    const Vector2 line = to - from;
    const float share = line == Vector2{} ? 0 : (point - from).Dot(line) / line.Dot(line);
    const Vector2 toNearest = line * std::clamp(share, 0.f, 1.f);
    return (point - from - toNearest).Length();
}

void ScratchCard::Fields(Archive& archive) { EACH_FIELD(archive, area, camera, fingerWidth, takesTouches); }

static void DrawOnto(RenderTexture& target, const Sprite& sprite) {
    const Rect& area = sprite.area;
    const Vector2 textureSize = sprite.texture->Size();
    const float left = area.x / textureSize.x, right = area.Right() / textureSize.x;
    const float top = area.y / textureSize.y, bottom = area.Bottom() / textureSize.y;
    Mesh mesh;
    // For each corner, its position on the target, where y is up, and in the sprite's texture.
    mesh.AddQuad({{{{0, 1}, {left, top}},
                   {{1, 1}, {right, top}},
                   {{1, 0}, {right, bottom}},
                   {{0, 0}, {left, bottom}}}});
    Material copy("vec4 Paint(vec2 uv) { return texture(picture, uv); }");
    copy.Set("picture", sprite.texture);
    Stamp(mesh, &copy, target);
}

void ScratchCard::SetSurface(const Sprite& surface) {
    const Vector2 size = surface.area.Size();
    texture = std::make_shared<RenderTexture>(int(size.x), int(size.y));
    DrawOnto(*texture, surface);
    columns = std::max(int(Rows * size.x / size.y), 1);
    isRubbed.assign(size_t(columns * Rows), false);
}

void ScratchCard::UncoverAll() {
    if (!texture) return;
    texture->AsTarget().Fill(Color::Clear());
    isRubbed.assign(isRubbed.size(), true);
    CoveredChanged(0);
}

float ScratchCard::CoveredShare() const {
    return isRubbed.empty() ? 0 : float(std::ranges::count(isRubbed, false)) / float(isRubbed.size());
}

Vector2 ScratchCard::ToSurface(Vector2 worldPoint) const {
    const Rect bounds = area->Bounds();
    return (worldPoint - bounds.Position()) / bounds.Size();
}

void ScratchCard::PointerDown(const WorldPointer& pointer) {
    if (area) fingers[pointer.id].lastPoint = ToSurface(pointer.world);
}

void ScratchCard::Frame() {
    const Ref<Camera> viewCamera = camera ? camera : Camera::Main();
    if (!area || !viewCamera) {
        fingers.clear();
        return;
    }
    const float coveredBefore = CoveredShare();
    for (const Touch& touch : Input::Touches()) {
        FollowTouch(touch, ToSurface(viewCamera->ScreenToWorld(touch.position).Flat()));
        if (touch.IsOver()) fingers.erase(touch.finger);
    }
    if (CoveredShare() != coveredBefore) CoveredChanged(CoveredShare());
}

void ScratchCard::FollowTouch(const Touch& touch, Vector2 point) {
    const auto [found, isNew] = fingers.try_emplace(touch.finger);
    Finger& finger = found->second;
    // PointerDown adds the fingers that go down on this object, so a new one went down elsewhere. It can rub,
    // too, unless it's on the UI: then it gets no lastPoint, and is ignored until it lifts.
    if (isNew && !Input::IsOverUi(touch.position)) finger.lastPoint = point;
    UpdateRestingPoint(finger, touch.position);

    if (!finger.lastPoint) return;
    const Vector2 from = *finger.lastPoint;
    finger.lastPoint = point;
    const bool mayHoldDevice = finger.restingPoint.has_value();
    if (!mayHoldDevice) Rub(from, point);
}

// A finger that's already down when rubbing becomes possible may be the thumb that holds the device. It has a
// resting point until it moves, and doesn't rub until then.
void ScratchCard::UpdateRestingPoint(Finger& finger, Vector2 screenPoint) const {
    const bool canRub = texture && takesTouches;
    if (!canRub)
        finger.restingPoint = screenPoint;
    else if (finger.restingPoint && Input::HasMoved(*finger.restingPoint, screenPoint))
        finger.restingPoint.reset();
}

void ScratchCard::Rub(Vector2 from, Vector2 to) {
    // In texture pixels, so that the band is equally wide in all directions.
    const Vector2 size = texture->Size();
    const Vector2 fromPixel = from * size, toPixel = to * size;
    const float radius = fingerWidth * size.y / 2;
    const BandPoint ends[] = {{fromPixel, radius, Color::White()}, {toPixel, radius, Color::White()}};
    Mesh mesh = MakeBand(ends, {.roundEnds = true, .edgeWidth = radius / 10});
    for (Mesh::Vertex& vertex : mesh.vertices) vertex.position = vertex.position / size;
    Stamp(mesh, nullptr, *texture, Stamping::Erases);
    MarkRubbedSquares(fromPixel, toPixel, radius);
}

void ScratchCard::MarkRubbedSquares(Vector2 from, Vector2 to, float radius) {
    const Vector2 squares{float(columns), Rows};
    for (size_t i = 0; i < isRubbed.size(); i++) {
        const size_t column = i % size_t(columns), row = i / size_t(columns);
        const Vector2 center = Vector2{float(column) + 0.5f, float(row) + 0.5f} / squares * texture->Size();
        if (DistanceToLine(center, from, to) < radius) isRubbed[i] = true;
    }
}
