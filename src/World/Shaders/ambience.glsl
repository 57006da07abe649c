// Things that are all around the eye: rain, specks and bubbles in the water, beams of light.
// Each has a place in a box that repeats without end, so that they are everywhere and only few are drawn.
// vertexPosition: its place in the box, 0 to 1; vertexUv: which corner, -1 to 1; vertexExtra: two random numbers.
#include "lake"

#ifdef VERTEX
out vec2 corner;
out vec4 colour;

vec3 wrapped(vec3 box, vec3 middle, vec3 moved) {
    return middle + (fract(vertexPosition + (moved - middle) / box) - 0.5) * box;
}

// Fades out towards the edges of the box, where things appear and vanish.
float inside(vec3 at, vec3 box, vec3 middle) {
    vec3 d = abs(at - middle) / box * 2.0;
    return smoothstep(1.0, 0.7, max(d.x, d.z));
}

void main() {
    float time = eye.w;
    corner = vertexUv;
    vec2 r = vertexExtra;
#if defined(STREAKS)
    vec3 box = vec3(17.0, 10.0, 17.0);
    vec3 fall = vec3(-0.9 - 0.4 * r.x, -9.5 - 2.0 * r.x, -0.3);
    vec3 at = wrapped(box, vec3(eye.x, eye.y + 1.5, eye.z), fall * time);
    vec3 along = normalize(fall) * (0.34 + 0.26 * r.y);
    vec3 toEye = eye.xyz - at;
    float far = length(toEye);
    vec3 side = normalize(cross(along, toEye)) * 0.00062 * far;
    colour = vec4(0.86, 0.93, 0.98, (0.14 + 0.22 * r.y) * smoothstep(0.6, 2.0, far) * smoothstep(0.0, 0.3, at.y));
    at += along * corner.y * 0.5 + side * corner.x;
#elif defined(BEAMS)
    vec3 box = vec3(26.0, 1.0, 26.0);
    vec3 top = wrapped(box, eye.xyz, vec3(0.0));
    top.y = -0.05;
    float wide = 0.06 + 0.30 * r.x * r.x;
    vec3 down = -waterSun.xyz / waterSun.y * (9.0 + 4.0 * r.y);
    vec3 side = normalize(cross(down, eye.xyz - top)) * mix(wide * 3.2, wide, corner.y * 0.5 + 0.5);
    vec3 at = top + down * (0.5 - corner.y * 0.5) + side * corner.x;
    float glint = 0.55 + 0.45 * sin(time * (0.5 + 0.5 * r.y) + r.x * 60.0);
    // One that the eye stands in would end where the near plane cuts it.
    float beside = smoothstep(0.6, 1.8, length(cross(normalize(down), eye.xyz - top)));
    colour = vec4(mix(waterLit.rgb, vec3(1.0), 0.25), (0.34 + 0.36 * r.y) * glint * beside * inside(top, box, eye.xyz) * smoothstep(1.0, 4.0, length(top.xz - eye.xz)) * waterMiddle.w);
#else
    vec3 box = vec3(11.0, 7.0, 11.0);
#ifdef BUBBLES
    // They rise in columns that start here and there.
    vec3 at = wrapped(box, eye.xyz, vec3(0.0, time * (0.35 + 0.2 * r.x), 0.0));
    at.xz += vec2(sin(time * 2.1 + r.y * 40.0), cos(time * 1.7 + r.x * 40.0)) * 0.06;
    float size = 0.010 + 0.022 * r.x * r.x;
    colour = vec4(0.92, 1.0, 0.97, 0.9);
#else
    vec3 at = wrapped(box, eye.xyz, vec3(time * 0.05, time * -0.02, time * 0.03) * (0.5 + r.x));
    at += vec3(sin(time * 0.3 + r.x * 20.0), sin(time * 0.23 + r.y * 20.0), 0.0) * 0.12;
    float size = 0.008 + 0.014 * r.y;
    colour = vec4(mix(waterLit.rgb, vec3(1.0), 0.3), 0.25 + 0.4 * r.x);
#endif
    colour.a *= inside(at, box, eye.xyz) * smoothstep(-0.02, -0.1, at.y);
    vec3 toEye = eye.xyz - at;
    colour.a *= smoothstep(0.25, 0.7, length(toEye)) * (1.0 - airTo(at).a);
    vec3 side = normalize(cross(vec3(0.0, 1.0, 0.0), toEye));
    at += (side * corner.x + normalize(cross(toEye, side)) * corner.y) * size;
#endif
    gl_Position = worldToClip * vec4(at, 1.0);
}
#endif

#ifdef FRAGMENT
in vec2 corner;
in vec4 colour;
out vec4 result;
void main() {
#if defined(STREAKS)
    result = colour;
#elif defined(BEAMS)
    float e = 1.0 - corner.x * corner.x;
    float v = corner.y * 0.5 + 0.5;
    result = vec4(colour.rgb, colour.a * e * e * smoothstep(0.0, 0.12, v) * v * smoothstep(1.0, 0.86, v));
#elif defined(BUBBLES)
    float r = length(corner);
    float rim = smoothstep(0.45, 0.95, r);
    float light = smoothstep(0.42, 0.12, length(corner - vec2(-0.30, 0.34)));
    result = vec4(mix(vec3(0.72, 0.93, 0.93), vec3(1.0), max(rim, light)), smoothstep(1.0, 0.80, r) * clamp(0.34 + 0.55 * rim + light, 0.0, 1.0) * colour.a);
#else
    float soft = clamp(1.0 - length(corner), 0.0, 1.0);
    result = vec4(colour.rgb, colour.a * soft * soft);
#endif
}
#endif
