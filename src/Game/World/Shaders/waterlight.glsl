// Light that lies on the water: rings that run outwards from a good place to fish.
#include "lake"

#ifdef VERTEX
out vec2 uv;
out vec4 air;
void main() {
    vec3 point = (toWorld * vec4(vertexPosition, 1.0)).xyz;
    point.y += waveAt(point.xz).x + 0.04;
    uv = vertexUv;
    air = airTo(point);
    gl_Position = worldToClip * vec4(point, 1.0);
}
#endif

#ifdef FRAGMENT
in vec2 uv;
in vec4 air;
out vec4 result;
uniform vec4 colour;
void main() {
    float r = length(uv), light = smoothstep(1.0, 0.1, r) * 0.22;
    for (int i = 0; i < 3; i++) {
        float run = fract(eye.w * 0.22 + float(i) / 3.0);
        light += smoothstep(0.06, 0.0, abs(r - run)) * smoothstep(1.0, 0.55, run) * smoothstep(0.0, 0.12, run) * 0.9;
    }
    light += smoothstep(0.035, 0.0, abs(r - 0.93)) * 0.8;
    result = vec4(colour.rgb, min(light * smoothstep(1.0, 0.96, r), 1.0) * colour.a * (1.0 - air.a * 0.6));
}
#endif
