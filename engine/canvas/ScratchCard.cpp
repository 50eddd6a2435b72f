#include "engine/canvas/ScratchCard.h"
#include "engine/draw/Band.h"
#include "engine/draw/Stamp.h"
#include "engine/input/Input.h"

COMPONENT(ScratchCard)

static constexpr int Rows = 40; // of squares used for counting

static float Distance(Vector2 point, Vector2 from, Vector2 to) { // to the line between the other two
    const Vector2 way = to - from;
    const float along = way == Vector2{} ? 0 : (point - from).Dot(way) / way.Dot(way);
    return (point - from - way * std::clamp(along, 0.f, 1.f)).Length();
}

void ScratchCard::Fields(Archive& archive) { EACH_FIELD(archive, area, camera, fingerWidth, takesTouches); }

void ScratchCard::SetSurface(const Sprite& surface) {
    const Rect& part = surface.area;
    const Vector2 whole = surface.texture->Size();
    const float left = part.x / whole.x, right = part.Right() / whole.x;
    const float top = part.y / whole.y, bottom = part.Bottom() / whole.y;
    Mesh mesh;
    mesh.AddQuad({{{{0, 1}, {left, top}},
                   {{1, 1}, {right, top}},
                   {{1, 0}, {right, bottom}},
                   {{0, 0}, {left, bottom}}}});
    Material copy("vec4 Paint(vec2 uv) { return texture(picture, uv); }");
    copy.Set("picture", surface.texture);

    texture = std::make_shared<RenderTexture>(int(part.width), int(part.height));
    Stamp(mesh, &copy, *texture);
    columns = std::max(int(Rows * part.width / part.height), 1);
    isRubbed.assign(size_t(columns * Rows), false);
}

void ScratchCard::Clear() {
    if (!texture) return;
    texture->AsTarget().Fill(Color::Clear());
    isRubbed.assign(isRubbed.size(), true);
    CoveredChanged(0);
}

float ScratchCard::Covered() const {
    return isRubbed.empty() ? 0 : float(std::ranges::count(isRubbed, false)) / float(isRubbed.size());
}

Vector2 ScratchCard::PlaceOf(Vector2 world) const {
    const Rect bounds = area->Bounds();
    return (world - bounds.Position()) / bounds.Size();
}

void ScratchCard::PointerDown(const WorldPointer& pointer) {
    if (area) fingers[pointer.id].place = PlaceOf(pointer.world);
}

void ScratchCard::Frame() {
    const Ref<Camera> eye = camera ? camera : Camera::Main();
    if (!area || !eye) return fingers.clear();
    const float before = Covered();
    for (const Touch& touch : Input::Touches()) {
        const Vector2 place = PlaceOf(eye->ScreenToWorld(touch.position).Flat());
        auto [found, isNew] = fingers.try_emplace(touch.finger);
        Finger& finger = found->second;
        if (isNew && !Input::IsOverUi(touch.position)) finger.place = place;
        // It may be the thumb holding the device.
        if (!texture || !takesTouches)
            finger.rest = touch.position;
        else if (finger.rest && Input::HasMoved(*finger.rest, touch.position))
            finger.rest.reset();
        if (finger.place) {
            const Vector2 from = *std::exchange(finger.place, place);
            if (!finger.rest) Rub(from, place);
        }
        if (touch.IsOver()) fingers.erase(found);
    }
    if (Covered() != before) CoveredChanged(Covered());
}

// Both points are fractions of the surface, from {0, 0} at the lower left to {1, 1} at the upper right.
void ScratchCard::Rub(Vector2 from, Vector2 to) {
    const Vector2 size = texture->Size();
    const float radius = fingerWidth * size.y / 2;
    const BandPoint way[] = {{from * size, radius, Color::White()}, {to * size, radius, Color::White()}};
    Mesh mesh = MakeBand(way, {.roundEnds = true, .edge = radius / 10});
    for (Mesh::Vertex& vertex : mesh.vertices) vertex.position = vertex.position / size;
    Stamp(mesh, nullptr, *texture, Stamping::Rubs);

    const Vector2 squares{float(columns), Rows};
    for (size_t i = 0; i < isRubbed.size(); i++) {
        Vector2 middle{float(i % size_t(columns)) + 0.5f, float(i / size_t(columns)) + 0.5f};
        if (Distance(middle / squares * size, way[0].place, way[1].place) < radius) isRubbed[i] = true;
    }
}
