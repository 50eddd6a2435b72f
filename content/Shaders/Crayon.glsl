// Wax on paper. The paper's pits stay white, and hold still while a line grows.
float Noise(vec2 place) {
    vec2 cell = floor(place), part = place - cell;
    part *= part * (3.0 - 2.0 * part);
    vec4 corners = vec4(cell, cell + 1.0);
    vec4 heights = fract(sin(vec4(dot(corners.xy, vec2(12.9898, 78.233)), dot(corners.zy, vec2(12.9898, 78.233)),
                                  dot(corners.xw, vec2(12.9898, 78.233)), dot(corners.zw, vec2(12.9898, 78.233)))) * 43758.5453);
    return mix(mix(heights.x, heights.y, part.x), mix(heights.z, heights.w, part.x), part.y);
}

vec4 Paint(vec2 uv) {
    float height = Noise(gl_FragCoord.xy / 4.0) * 0.6 + Noise(gl_FragCoord.xy / 2.0) * 0.4;
    return vec4(smoothstep(0.18, 0.3, height));
}
