// Rings of light around something in the water, facing the viewer.
#include "world"

#ifdef VERTEX
out vec2 uv;
out vec4 air;
uniform vec4 right;  // half the width as a way in the world
uniform vec4 up;
uniform vec4 away;  // how much farther from the viewer its depth is
void main() {
    vec3 point = toWorld[3].xyz + right.xyz * vertexUv.x + up.xyz * vertexUv.y;
    uv = vertexUv;
    air = airTo(point);
    gl_Position = worldToClip * vec4(point, 1.0);
    vec4 behind = worldToClip * vec4(point + away.xyz, 1.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
}
#endif

#ifdef FRAGMENT
in vec2 uv;
in vec4 air;
out vec4 result;
uniform vec4 colour;
uniform vec4 rings;  // how many stand, how strongly it glows, how far a wave has run (0 to 1), seconds

float ring(float r, float at, float wide) {
    float d = abs(r - at) / wide;
    return smoothstep(1.0, 0.25, d) + exp(-d * 0.9) * 0.28;
}

void main() {
    float r = length(uv), light = 0.0;
    for (int i = 0; i < 8; i++) {
        float here = clamp(rings.x - float(i), 0.0, 1.0);
        if (here > 0.0)
            light += here * ring(r, 0.56 + 0.046 * float(i) + 0.004 * sin(rings.w * 5.0 - float(i)), 0.0055) * (0.62 - 0.05 * float(i));
    }
    float glow = max(1.0 - r * 1.15, 0.0);
    light += glow * glow * rings.y;
    if (rings.z > 0.0)
        for (int i = 0; i < 3; i++) {
            float run = rings.z * 1.5 - 0.22 * float(i);
            if (run > 0.0 && run < 1.0)
                light += ring(r, 0.10 + 0.82 * sqrt(run), 0.016 * (1.2 - run)) * (1.0 - run) * (1.0 - 0.25 * float(i));
        }
    light = min(light, 1.0) * smoothstep(1.0, 0.90, r) * (1.0 - air.a * 0.5) * colour.a;
    // It covers what is behind as much as it shines: light alone would be white on bright water.
    result = vec4(colour.rgb * light, light * 0.7);
}
#endif
