// Shapes in the world that fingers can play with. The `play` step 'shapes' opens them.

#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/canvas/ScratchCard.h"
#include "engine/draw/Camera.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SplineRenderer.h"
#include "engine/draw/Stamp.h"
#include "engine/input/Input.h"
#include "engine/ui/InlineStyle.h"
#include "tests/gallery/Exhibit.h"

#include <fmt/core.h>

namespace {

// Draws a line where the first finger goes.
class Pen : public Script {
    void Frame() override {
        if (Input::Touches().empty()) return;
        const Touch& touch = Input::Touches().front();
        const Vector2 place = Camera::Main()->ScreenToWorld(touch.position).Flat();
        if (touch.phase == TouchPhase::Began) {
            line = Object::New("Written", GetObject())->Add<LineRenderer>();
            line->startWidth = line->endWidth = 0.7f;
            line->roundEnds = line->roundCorners = true;
            line->color = {0.13f, 0.09f, 0.31f};
        }
        if (line) line->points.push_back(place);
    }
    Ref<LineRenderer> line;
};
COMPONENT(Pen)

// Makes lights and lines change color.
class Flicker : public Script {
    void Started() override { Start(GoOn()); }
    Routine GoOn() {
        for (bool isMixed = false;; isMixed = !isMixed) {
            GetObject()->Send(isMixed ? "RandomBulbColor" : "AllBulbsSameColor");
            GetObject()->Send("SetRandomColor");
            co_await Seconds(1);
        }
    }
};
COMPONENT(Flicker)

// Covers a spline with footsteps.
class Steps : public Script {
    void Created() override {
        auto picture = std::make_shared<RenderTexture>(128, 64);
        picture->AsTarget().Fill(Color::White());
        for (Vector2 place : {Vector2{32, 20}, {96, 44}}) {
            const BandPoint foot[] = {{place - Vector2{12, 0}, 8, {0.13f, 0.09f, 0.31f}},
                                      {place + Vector2{12, 0}, 11, {0.13f, 0.09f, 0.31f}}};
            Mesh mesh = MakeBand(foot, {.roundEnds = true, .edgeWidth = 1});
            for (Mesh::Vertex& vertex : mesh.vertices) vertex.position = vertex.position / picture->Size();
            Stamp(mesh, nullptr, *picture, Stamping::Erases);
        }
        GetObject()->Get<SplineRenderer>()->sprite = Sprite(picture);
    }
};
COMPONENT(Steps)

class Walker : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, way); }

private:
    void Frame() override {
        const float progress = std::fmod(float(Clock::Time()) / 7, 1.f);
        const Vector2 here = way->spline.At(progress), ahead = way->spline.At(progress + 0.01f);
        GetObject()->localPosition = here;
        GetObject()->SetRotation(SignedAngle({1, 0}, ahead - here));
    }
    Ref<SplineRenderer> way;
};
COMPONENT(Walker)

// Uncovers its object's picture where it's touched.
class Brush : public Script {
    void Created() override {
        picture = GetObject()->Get<SpriteRenderer>();
        const Vector2 size = picture->sprite.area.Size();
        picture->size = size * (8 / size.y);
        mask = std::make_shared<RenderTexture>(int(size.x), int(size.y), RenderTexture::Format::Mask);
        picture->material->Set("_MaskTexture", mask);

        auto dot = std::make_shared<RenderTexture>(64, 64);
        const BandPoint middle[] = {{{0.5f, 0.5f}, 0.45f, Color::White()}};
        Stamp(MakeBand(middle, {.roundEnds = true, .edgeWidth = 0.04f}), nullptr, *dot);
        stamp.Set("picture", dot);
    }
    void LateFrame() override {
        if (Input::Touches().empty()) return last.reset();
        const Rect bounds = picture->Bounds();
        const Vector2 finger = Camera::Main()->ScreenToWorld(Input::Touches().front().position).Flat();
        const Vector2 place = (finger - bounds.Position()) / bounds.Size();
        const Vector2 half = Vector2{0.6f, 0.6f} / bounds.Size(), from = last.value_or(place);
        mesh.Clear();
        for (int i = 0; i < 200; i++) {
            const Vector2 a = Lerp(from, place, float(i) / 200) - half, b = a + half * 2;
            mesh.AddQuad({{{a, {0, 1}}, {{b.x, a.y}, {1, 1}}, {b, {1, 0}}, {{a.x, b.y}, {0, 0}}}});
        }
        Stamp(mesh, &stamp, *mask);
        last = place;
    }

    Ref<SpriteRenderer> picture;
    std::shared_ptr<RenderTexture> mask;
    Material stamp = *Resources::Load<Material>("Shaders/Stamp");
    Mesh mesh;
    std::optional<Vector2> last;
};
COMPONENT(Brush)

// Puts a picture as large as the card's area on a page, with the rest of the card on top.
class CoveredPicture : public Script {
    void Started() override {
        auto card = GetObject()->Get<ScratchCard>();
        card->SetSurface(Sprite(Resources::Load<Picture>("Books/Covers/A Rat").Shared()));
        const Rect area = card->area->Bounds();
        const Vector2 corner = Camera::Main()->WorldToView({area.x, area.Bottom()});
        const Vector2 size = Camera::Main()->WorldToView({area.Right(), area.y}) - corner;
        auto root = GetObject()->GetInParents<Document>()->Root();
        root->SetTakesHits(false);
        for (const Sprite& sprite :
             {Sprite(Resources::Load<Picture>("Books/Illustrations/The Fan/4").Shared()),
              Sprite(card->Texture())}) {
            auto element = root->Add<Element>();
            element->SetTakesHits(false);
            auto style = element->Style();
            style.position = PositionStyle::Absolute;
            style.left = Length::Percent(corner.x * 100);
            style.top = Length::Percent((1 - corner.y) * 100);
            style.width = Length::Percent(size.x * 100);
            style.height = Length::Percent(-size.y * 100);
            style.backgroundImage = sprite;
        }
    }
};
COMPONENT(CoveredPicture)

// Folds the right-hand page to the left, as if pulled by its lower corner.
class Leaf : public Script {
public:
    void Fields(Archive& archive) override { EACH_FIELD(archive, next, back); }

private:
    void Frame() override {
        const Vector2 page = next->GetObject()->localScale.Flat(), middle{page.x / 2, 0};
        const float turned = float(std::fmod(Clock::Time() / 4, 1)), tilt = 50 * (1 - turned);
        const Vector2 up{std::sin(tilt * Radians), std::cos(tilt * Radians)};
        const Vector2 low{page.x * (1 - turned), -page.y / 2}, high = low + up * page.y;
        // The back is a mirror image of the page along the fold.
        const Vector2 way = middle - low;
        back->GetObject()->localPosition = {low + up * (2 * way.Dot(up)) - way, -1};
        back->GetObject()->SetRotation(-2 * tilt);
        Fold(*next, low, high);
        Fold(*back, high, low);
    }
    static void Fold(SpriteRenderer& page, Vector2 from, Vector2 to) {
        const Vector2 start = page.GetObject()->ToLocal(from), end = page.GetObject()->ToLocal(to);
        page.material->Set("_startPoint", Vector4{start.x + 0.5f, start.y + 0.5f});
        page.material->Set("_endPoint", Vector4{end.x + 0.5f, end.y + 0.5f});
        page.material->Set("_gradientLighten", 0.9f);
        page.material->Set("_gradientShorten", 2.f);
    }
    Ref<SpriteRenderer> next, back;
};
COMPONENT(Leaf)

// Shows all letter characters, 13 per row.
class Alphabet : public Script {
    void Created() override {
        for (int i = 0; i < 52; ++i) {
            const char letter = char((i < 26 ? 'a' : 'A') + i % 26);
            const std::string prefab = fmt::format("Prefabs/Letters/{}_{}", i < 26 ? "lc" : "uc", letter);
            auto object = Resources::Load<ObjectTemplate>(prefab)->Instantiate(GetObject());
            object->localPosition = {float(i % 13 - 6) * 3.1f, 5.8f - float(i / 13) * 5.2f, 0};
        }
    }
};
COMPONENT(Alphabet)

std::string Show(App&, PlayWords& words) {
    Exhibit::ShowPart("tests/gallery/Shapes.xml",
                      words.Word("lines, lights, path, letter, alphabet, card, page, cards or toys"));
    return "";
}

const PlaySteps steps{
    {"shapes",
     "NAME - shows lines, lights, path, letter, alphabet, card, page, cards or toys, in place of the scene",
     &Show},
};

} // namespace
