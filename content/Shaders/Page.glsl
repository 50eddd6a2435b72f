// A turning page. Only one side of the fold is drawn: the one on your right, going from the fold's start to
// its end.
uniform vec4 _startPoint, _endPoint; // from (0, 0) at the lower left to (1, 1); no fold if both are (0, 0)
uniform float _gradientLighten;      // brightness at the fold
uniform float _gradientShorten;      // the shading is as wide as the page divided by this

vec4 Paint(vec2 uv) {
    vec4 page = texture(picture, uv);
    if (_startPoint.xy == vec2(0.0) && _endPoint.xy == vec2(0.0)) return page;

    vec2 size = vec2(textureSize(picture, 0));
    vec2 fold = (_endPoint.xy - _startPoint.xy) * size;
    vec2 place = (vec2(uv.x, 1.0 - uv.y) - _startPoint.xy) * size;
    if (length(fold) < 0.5) return vec4(0.0);
    float away = dot(place, vec2(fold.y, -fold.x)) / length(fold);

    float middle = (_startPoint.x + _endPoint.x) / 2.0;
    float raised = clamp(4.0 * middle * (1.0 - middle), 0.0, 1.0); // a flat page has no shading
    float shade = (1.0 - _gradientLighten) * raised * (1.0 - smoothstep(0.0, size.x / _gradientShorten, away));
    // Both pages extend half a pixel past the fold, so nothing shows through between them.
    return vec4(page.rgb * (1.0 - shade), page.a) * clamp(away / fwidth(away) + 1.0, 0.0, 1.0);
}
