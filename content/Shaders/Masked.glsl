// Shows only as much of a picture as the mask lets through.
uniform sampler2D _MaskTexture;

vec4 Paint(vec2 uv) { return texture(picture, uv) * texture(_MaskTexture, uv).r; }
