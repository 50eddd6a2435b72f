// Sets the mask wherever the brush's `picture` covers it.
vec4 Paint(vec2 uv) { return vec4(texture(picture, uv).a); }
