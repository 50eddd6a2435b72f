// The painter's shaders. Lengths are in pixels from the target's top left, except those named local, which
// are in points from a shape's center.
//
// Quads.cpp joins them in this order, here for a box:
//     vertex shader     Place, BoxVertex
//     fragment shader   Cover, BoxParts, Paint or a material's own version of it, BoxFragment
// The defines, such as CLIPPED, stand for the traits in DrawState. BORDER only works with EDGES.
#pragma once

#include <string_view>

namespace Shaders {

// How much of a pixel a rounded rectangle covers, and how much of it the clip lets through.
constexpr std::string_view Cover = R"(
float Cover(vec2 local, vec2 halfSize, vec2 radius, vec2 pixelsPerPoint) {
    vec2 inside = halfSize - abs(local); // distance from the nearest sides
    vec2 sides = clamp(min(inside * pixelsPerPoint + 0.5, halfSize * pixelsPerPoint * 2.0), 0.0, 1.0);
    vec2 corner = max(radius - inside, 0.0); // from the center of the corner's arc
    vec2 unit = corner / max(radius, 1e-3);
    float distance = length(unit);
    float slope = length(unit / max(radius * pixelsPerPoint, 1e-3)); // how much distance changes per pixel
    float arc = min(corner.x, corner.y) > 0.0 ? clamp(0.5 - (distance - 1.0) * distance / slope, 0.0, 1.0) : 1.0;
    return min(sides.x * sides.y, arc);
}

// The radius of the nearest corner. They're given clockwise from the top left.
float RadiusAt(vec2 local, vec4 radii) {
    vec2 topAndBottom = local.x < 0.0 ? radii.xw : radii.yz;
    return local.y < 0.0 ? topAndBottom.x : topAndBottom.y;
}

vec2 WidthsAt(vec2 local, vec4 border) { // of the nearest sides
    return vec2(local.x < 0.0 ? border.x : border.z, local.y < 0.0 ? border.y : border.w);
}

#if defined(CLIPPED) || defined(MASKED)
in vec2 pixel;
#endif
#ifdef CLIPPED
uniform mat3 clipFrame; // from pixels to local
uniform vec2 clipHalfSize, clipPixelsPerPoint;
uniform vec4 clipRadii, clipBorder;
#endif
#ifdef MASKED
uniform sampler2D mask;
uniform vec2 maskOrigin;
uniform bool isHole;
#endif

float Clip() {
    float cover = 1.0;
#ifdef CLIPPED
    vec2 local = (clipFrame * vec3(pixel, 1.0)).xy;
    vec2 radius = max(RadiusAt(local, clipRadii) - WidthsAt(local, clipBorder), 0.0);
    cover = Cover(local, clipHalfSize, radius, clipPixelsPerPoint);
#endif
#ifdef MASKED
    ivec2 at = ivec2(floor(pixel - maskOrigin));
    ivec2 last = textureSize(mask, 0) - 1;
    float masked = at == clamp(at, ivec2(0), last) ? texelFetch(mask, at, 0).a : 0.0;
    cover *= isHole ? 1.0 - masked : masked;
#endif
    return cover;
}
)";

constexpr std::string_view Place = R"(
uniform vec4 view; // factor and offset that turn pixels into OpenGL's clip coordinates
#if defined(CLIPPED) || defined(MASKED)
out vec2 pixel;
#endif

void Place(vec2 position) {
    gl_Position = vec4(position * view.xy + view.zw, 0.0, 1.0);
#if defined(CLIPPED) || defined(MASKED)
    pixel = position;
#endif
}
)";

constexpr std::string_view BoxVertex = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 localIn;
layout(location = 2) in vec4 sizesIn;
layout(location = 3) in vec4 radiiIn;
layout(location = 4) in vec4 colorIn;
layout(location = 5) in vec2 opacityAndLevelIn;
out vec2 local;
flat out vec4 sizes, radii, color;
flat out float opacity;

#ifdef PICTURE
layout(location = 6) in vec2 uvIn;
layout(location = 7) in vec4 uvAreaIn;
layout(location = 8) in vec4 tintIn;
out vec2 uv;
flat out vec4 uvArea, tint;
flat out float level;
#endif

#ifdef BORDER
layout(location = 9) in vec4 borderIn;
layout(location = 10) in vec4 leftIn;
layout(location = 11) in vec4 topIn;
layout(location = 12) in vec4 rightIn;
layout(location = 13) in vec4 bottomIn;
flat out vec4 border, left, top, right, bottom;
#endif

void main() {
    Place(position);
    local = localIn;
    sizes = sizesIn;
    radii = radiiIn;
    color = vec4(colorIn.rgb * colorIn.a, colorIn.a);
    opacity = opacityAndLevelIn.x;
#ifdef PICTURE
    level = opacityAndLevelIn.y;
    uv = uvIn;
    uvArea = uvAreaIn;
    tint = vec4(tintIn.rgb * tintIn.a, tintIn.a);
#endif
#ifdef BORDER
    border = borderIn;
    left = vec4(leftIn.rgb * leftIn.a, leftIn.a);
    top = vec4(topIn.rgb * topIn.a, topIn.a);
    right = vec4(rightIn.rgb * rightIn.a, rightIn.a);
    bottom = vec4(bottomIn.rgb * bottomIn.a, bottomIn.a);
#endif
}
)";

constexpr std::string_view BoxParts = R"(
in vec2 local;
flat in vec4 sizes, radii, color; // sizes: half of its own, then pixels per point
flat in float opacity;
out vec4 result;

#ifdef PICTURE
uniform sampler2D picture;
in vec2 uv;
flat in vec4 uvArea, tint;
flat in float level;
#endif

#ifdef BORDER
flat in vec4 border, left, top, right, bottom; // widths of these sides, then their colors

// The color of the nearest side, mixed with its neighbor's where they meet in a corner.
vec4 Border(float inside) {
    vec2 widths = max(WidthsAt(local, border), 1e-3);
    vec2 depth = (sizes.xy - abs(local)) / widths;
    float slope = length(1.0 / (widths * sizes.zw)); // how much depth.x - depth.y changes per pixel
    float share = clamp((depth.x - depth.y) / slope + 0.5, 0.0, 1.0);
    vec4 side = mix(local.x < 0.0 ? left : right, local.y < 0.0 ? top : bottom, share);
    return side * (1.0 - inside);
}

// How much of the pixel is inside the border.
float Inside(float radius) {
    vec2 innerLocal = local - (border.xy - border.zw) / 2.0;
    vec2 innerHalf = sizes.xy - (border.xy + border.zw) / 2.0;
    return Cover(innerLocal, max(innerHalf, 0.0), max(radius - WidthsAt(local, border), 0.0), sizes.zw);
}
#endif

)";

// Paints the picture of a box. A material has its own Paint function instead.
constexpr std::string_view Paint = R"(
vec4 Paint(vec2 uv) {
    return textureLod(picture, clamp(uv, uvArea.xy, uvArea.zw), level);
}
)";

// Paints the picture of a mesh, on which it may repeat.
constexpr std::string_view PaintRepeated = R"(
vec4 Paint(vec2 uv) {
    const float sharper = 0.7;
    // Uses the gradients of `place`, since `uv` jumps where the picture repeats.
    vec2 size = (uvArea.zw - uvArea.xy) * sharper;
    return textureGrad(picture, uv, dFdx(place) * size, dFdy(place) * size);
}
)";

constexpr std::string_view BoxFragment = R"(
void main() {
    result = color;
#ifdef PICTURE
    vec4 painted = Paint(uv) * tint;
    result = painted + result * (1.0 - painted.a);
#endif
#ifdef EDGES
    float radius = RadiusAt(local, radii);
    float cover = Cover(local, sizes.xy, vec2(radius), sizes.zw);
#ifdef BORDER
    vec4 edge = Border(min(Inside(radius) / max(cover, 1e-3), 1.0));
    result = edge + result * (1.0 - edge.a);
#endif
    result *= cover;
#endif
    result *= opacity * Clip();
}
)";

constexpr std::string_view TriangleVertex = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 placeIn;
layout(location = 2) in vec4 uvAreaIn;
layout(location = 3) in vec4 colorIn;
out vec2 place; // 0 to 1 on the picture
out vec4 color;
flat out vec4 uvArea;

void main() {
    Place(position);
    place = placeIn;
    uvArea = uvAreaIn;
    color = vec4(colorIn.rgb * colorIn.a, colorIn.a);
}
)";

constexpr std::string_view TriangleParts = R"(
uniform sampler2D picture;
in vec2 place;
in vec4 color;
flat in vec4 uvArea;
out vec4 result;
)";

constexpr std::string_view TriangleFragment = R"(
void main() {
    result = color * Clip();
#ifdef PICTURE
    result *= Paint(mix(uvArea.xy, uvArea.zw, fract(place)));
#endif
}
)";

constexpr std::string_view GlyphVertex = R"(
layout(location = 0) in vec2 position;
layout(location = 1) in vec3 texelIn;
layout(location = 2) in vec4 colorIn;
uniform highp sampler2DArray glyphs;
out vec3 texel;
flat out vec4 color;

void main() {
    Place(position);
    texel = vec3(texelIn.xy / vec2(textureSize(glyphs, 0).xy), texelIn.z);
    color = vec4(colorIn.rgb * colorIn.a, colorIn.a);
}
)";

constexpr std::string_view GlyphFragment = R"(
uniform highp sampler2DArray glyphs;
in vec3 texel;
flat in vec4 color;
out vec4 result;

void main() { result = color * (texture(glyphs, texel).r * Clip()); }
)";

} // namespace Shaders
