// Leaves as much of a mask as the brush's `picture` covers.
vec4 Paint(vec2 uv) { return vec4(texture(picture, uv).a); }
