#include "engine/draw/DepthOfField.h"

#include "engine/draw/Painter.h"

COMPONENT(DepthOfField)

// Each point shows the average of 48 points, spread evenly over a disc around it.
static constexpr const char* Lens = R"(
uniform float radius; // in pixels of the picture

vec4 Paint(vec2 uv) {
    const int Points = 48;
    const float GoldenAngle = 2.39996; // points that turn by this much never line up
    vec2 reach = radius / vec2(textureSize(picture, 0));
    vec4 sum = vec4(0.0);
    for (int i = 0; i < Points; i++) {
        float away = sqrt((float(i) + 0.5) / float(Points)); // from the center, as a share of the radius
        float angle = float(i) * GoldenAngle;
        sum += texture(picture, uv + reach * away * vec2(cos(angle), sin(angle)));
    }
    return sum / float(Points);
}
)";

DepthOfField::DepthOfField() : lens(Lens) {}

void DepthOfField::Fields(Archive& archive) { EACH_FIELD(archive, focusDistance); }

// A strong blur needs fewer pixels, so the picture is made this many times smaller.
static int ReductionFor(float radius) {
    if (radius < 4) return 1;
    if (radius < 12) return 2;
    return 4;
}

// How far each point of the picture is spread, in pixels; 0 or less if it looks sharp.
static float BlurRadius(float focusDistance, int pictureHeight) {
    constexpr float WorldDistance = 10;
    constexpr float UnnoticedDiopters = 0.25f;
    constexpr float BlurPerDiopter = 0.02f, MaxBlur = 0.03f; // as a fraction of the picture's height
    // How much more strongly an eye has to bend light to focus at this distance than on the world.
    const float diopters = 1 / std::max(focusDistance, 0.01f) - 1 / WorldDistance;
    const float blur = std::min((diopters - UnnoticedDiopters) * BlurPerDiopter, MaxBlur);
    return blur * float(pictureHeight);
}

void DepthOfField::Draw(Painter& painter, const Target& into,
                        const std::function<void(const Target&)>& drawPicture) {
    const float radius = BlurRadius(focusDistance, into.height);
    if (radius <= 0) {
        drawPicture(into);
        return;
    }

    const int reduction = ReductionFor(radius);
    const int width = into.width / reduction, height = into.height / reduction;
    if (!texture || texture->Size() != Vector2{float(width), float(height)})
        texture = std::make_shared<RenderTexture>(width, height);
    lens.Set("radius", radius / float(reduction));
    texture->Paint(painter, drawPicture);
    const Sprite sharp(texture);
    painter.Begin(into);
    painter.Draw(
        Box{.rect = {0, 0, float(into.width), float(into.height)}, .picture = &sharp, .material = &lens});
    painter.End();
}
