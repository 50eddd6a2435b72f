// A tinted picture, as drawn by a SpriteRenderer. Without a picture, just the color.
uniform vec4 _Color;

vec4 Paint(vec2 uv) { return texture(picture, uv) * vec4(_Color.rgb * _Color.a, _Color.a); }
