#include "engine/draw/DepthOfField.h"

#include "engine/draw/Painter.h"

COMPONENT(DepthOfField)

// Spreads each point of the picture over a disc.
static constexpr const char* Lens = R"(
uniform float radius; // in pixels of the picture

vec4 Paint(vec2 uv) {
    const int Rays = 48;
    vec2 reach = radius / vec2(textureSize(picture, 0));
    vec4 sum = vec4(0.0);
    for (int i = 0; i < Rays; i++) {
        float away = sqrt((float(i) + 0.5) / float(Rays)), angle = float(i) * 2.39996; // golden angle
        sum += texture(picture, uv + reach * away * vec2(cos(angle), sin(angle)));
    }
    return sum / float(Rays);
}
)";

DepthOfField::DepthOfField() : lens(Lens) {}

void DepthOfField::Fields(Archive& archive) { EACH_FIELD(archive, focusDistance); }

void DepthOfField::Draw(Painter& painter, const Target& into,
                        const std::function<void(const Target&)>& picture) {
    constexpr float World = 10, EyesForgive = 0.25f, Strength = 0.02f,
                    Most = 0.03f; // as a fraction of the picture's height
    const float diopters = 1 / std::max(focusDistance, 0.01f) - 1 / World;
    const float radius = std::min((diopters - EyesForgive) * Strength, Most) * float(into.height);
    if (radius <= 0) return picture(into);

    // A strong blur needs fewer pixels.
    const int coarse = radius < 4 ? 1 : radius < 12 ? 2 : 4;
    const int width = into.width / coarse, height = into.height / coarse;
    if (!texture || texture->Size() != Vector2{float(width), float(height)})
        texture = std::make_shared<RenderTexture>(width, height);
    lens.Set("radius", radius / float(coarse));
    texture->Paint(painter, picture);
    const Sprite sharp(texture);
    painter.Begin(into);
    painter.Draw(
        Box{.rect = {0, 0, float(into.width), float(into.height)}, .picture = &sharp, .material = &lens});
    painter.End();
}
