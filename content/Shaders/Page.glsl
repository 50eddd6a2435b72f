// A page that turns. Of its two sides along the fold, the one on the right is drawn, for somebody who walks
// from the start to the end.
uniform vec4 _startPoint, _endPoint; // from (0, 0), its lower left, to (1, 1); both (0, 0): there is no fold
uniform float _gradientLighten;      // how light it is at the fold
uniform float _gradientShorten;      // how many shades, one after the other, would fill its width

vec4 Paint(vec2 uv) {
    vec4 page = texture(picture, uv);
    if (_startPoint.xy == vec2(0.0) && _endPoint.xy == vec2(0.0)) return page;

    vec2 size = vec2(textureSize(picture, 0));
    vec2 fold = (_endPoint.xy - _startPoint.xy) * size;
    vec2 place = (vec2(uv.x, 1.0 - uv.y) - _startPoint.xy) * size;
    if (length(fold) < 0.5) return vec4(0.0);
    float away = dot(place, vec2(fold.y, -fold.x)) / length(fold);

    float middle = (_startPoint.x + _endPoint.x) / 2.0;
    float raised = clamp(4.0 * middle * (1.0 - middle), 0.0, 1.0); // a page that lies flat has no shade
    float shade = (1.0 - _gradientLighten) * raised * (1.0 - smoothstep(0.0, size.x / _gradientShorten, away));
    // Both pages reach half a pixel over the fold, so that nothing shines through between them.
    return vec4(page.rgb * (1.0 - shade), page.a) * clamp(away / fwidth(away) + 1.0, 0.0, 1.0);
}
