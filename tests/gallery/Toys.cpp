// Toys that fall, bounce, hang and react to one another, and that fingers can throw. The step 'shapes toys'
// shows them.

#include "engine/base/Random.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Stamp.h"
#include "engine/draw/TrailRenderer.h"
#include "engine/input/PointerHandler.h"
#include "engine/physics/Body.h"
#include "engine/physics/ContactHandler.h"
#include "engine/scene/Script.h"

namespace {

constexpr Color Ink{0.13f, 0.09f, 0.31f},
    Colors[] = {{0.99f, 0.75f, 0.35f}, {0.94f, 0.5f, 0.41f}, {0.58f, 0.52f, 0.91f}, {0.27f, 0.68f, 0.58f}};

// Draws the pictures for all toys: a white square and a white disc.
Sprite Paint(bool isRound) {
    auto picture = std::make_shared<RenderTexture>(128, 128);
    const BandPoint middle[] = {{{0.5f, 0.5f}, 0.49f, Color::White()}};
    if (isRound)
        Stamp(MakeBand(middle, {.roundEnds = true, .edgeWidth = 0.02f}), nullptr, *picture);
    else
        picture->AsTarget().Fill(Color::White());
    return Sprite(picture);
}

// Makes an object look like its collider.
class Painted : public Script {
    void Created() override {
        auto sprite = GetObject()->Get<SpriteRenderer>();
        const Rect bounds = GetObject()->Get<Collider>()->Bounds();
        sprite->sprite = Paint(bool(GetObject()->Get<CircleCollider>()));
        if (auto box = GetObject()->Get<BoxCollider>())
            sprite->size = box->size;
        else
            sprite->size = bounds.Size();
    }
};
COMPONENT(Painted)

// Follows the finger that holds it, and flies on when released.
class Toy : public Script, public DragHandler {
    void DragBegan(const WorldPointer&) override { isHeld = true; }
    void Dragged(const WorldPointer& pointer) override { finger = pointer.world; }
    void DragEnded(const WorldPointer&) override { isHeld = false; }
    void FixedFrame() override {
        if (isHeld) GetObject()->Get<Body>()->velocity = (finger - GetObject()->Position().Flat()) * 10;
    }
    Vector2 finger;
    bool isHeld = false;
};
COMPONENT(Toy)

// Drops the toys one after another.
class ToyBox : public Script {
    void Started() override { Start(Pour()); }
    Routine Pour() {
        const Sprite square = Paint(false), disc = Paint(true);
        for (int i = 0; i < 28; ++i) {
            auto toy = Object::New("Toy", GetObject());
            toy->tag = "Toy";
            toy->localPosition = {Random::Range(-5.f, -3.f), 6.5f, 0};
            const float size = Random::Range(0.6f, 1.1f);
            auto look = toy->Add<SpriteRenderer>();
            look->sprite = i % 3 ? disc : square;
            look->size = {size, size};
            look->color = Colors[i % 4];
            if (i % 3) {
                auto shape = toy->Add<CircleCollider>();
                shape->radius = size / 2;
                shape->bounce = 0.7f;
            } else {
                toy->Add<BoxCollider>()->size = {size, size};
            }
            toy->Add<Body>();
            toy->Add<Toy>();
            if (i % 7 == 1) {
                auto trail = toy->Add<TrailRenderer>();
                trail->endWidth = size * 0.8f;
                trail->startWidth = 0;
                trail->color = look->color.WithAlpha(0.4f);
                trail->order = -1;
            }
            co_await Seconds(0.25);
        }
    }
};
COMPONENT(ToyBox)

// A basket's color gets stronger with each toy in it.
class Basket : public Script, public ContactHandler {
    void TriggerEntered(const Contact& with) override { Count(with, 1); }
    void TriggerLeft(const Contact& with) override { Count(with, -1); }
    void Count(const Contact& with, int by) {
        if (with.tag != "Toy") return;
        held += by;
        GetObject()->Get<SpriteRenderer>()->color.a = 0.15f + 0.1f * float(std::min(held, 6));
    }
    int held = 0;
};
COMPONENT(Basket)

// The string that a toy hangs on.
class String : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, from); }

private:
    void LateFrame() override {
        auto line = GetObject()->Get<LineRenderer>();
        line->points = {from, GetObject()->Position().Flat()};
        line->color = Ink;
    }
    Vector2 from;
};
COMPONENT(String)

} // namespace
