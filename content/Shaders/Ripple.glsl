// A ring on water. A radius of 2 reaches the edges of the sprite.
uniform float _SplashRadius;

vec4 Paint(vec2 uv) {
    float away = length((uv - uvArea.xy) / (uvArea.zw - uvArea.xy) * 4.0 - 2.0);
    float ring = 1.0 - smoothstep(0.07, 0.11, abs(away - _SplashRadius + 0.1));
    return vec4(_SplashRadius > 0.2 ? ring : 0.0);
}
