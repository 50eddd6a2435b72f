// A picture in a colour, as a SpriteRenderer shows it. Without a picture it is the colour alone.
uniform vec4 _Color;

vec4 Paint(vec2 uv) { return texture(picture, uv) * vec4(_Color.rgb * _Color.a, _Color.a); }
