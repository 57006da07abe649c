// Air that rushes past the lens on the way down. vertexPosition: three random numbers of a bubble, vertexUv: its corner.
#include "world"

#ifdef VERTEX
uniform vec4 state;  // seconds, height of the waterline, how much there is of them, width of the picture by its height
out vec2 corner;
out float cover;
void main() {
    vec3 own = vertexPosition;
    corner = vertexUv;
    float near = own.z * own.z;
    float size = 0.008 + 0.050 * near * own.x;
    // They come from the line in bursts, spread, and rise faster when they are near.
    float age = fract(own.y + state.x * (0.55 + 0.9 * near));
    float x = (own.x * 2.0 - 1.0) * state.w + 0.05 * sin(state.x * 6.0 + own.y * 40.0);
    float y = state.y + 0.04 - (1.0 - age) * (0.5 + 1.0 * own.z);
    cover = state.z * smoothstep(0.0, 0.12, age) * smoothstep(1.0, 0.9, age);
    gl_Position = vec4(x / state.w + corner.x * size / state.w, y + corner.y * size, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec2 corner;
in float cover;
out vec4 result;
void main() {
    float r = length(corner);
    float rim = smoothstep(0.50, 0.95, r);
    float light = smoothstep(0.40, 0.12, length(corner - vec2(-0.30, 0.34)));
    result = vec4(mix(waterLit.rgb, vec3(1.0), max(rim, light) * 0.8), smoothstep(1.0, 0.84, r) * clamp(0.18 + 0.55 * rim + light, 0.0, 1.0) * cover);
}
#endif
