// Shows a picture only as far as the mask that lies over it is set.
uniform sampler2D _MaskTexture;

vec4 Paint(vec2 uv) { return texture(picture, uv) * texture(_MaskTexture, uv).r; }
