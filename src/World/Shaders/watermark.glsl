// Light on the water: rings for the aim, a golden shimmer where fish are, a violet one that few know of.
#include "lake"

#ifdef VERTEX
uniform vec4 mark;  // half the width in metres, strength
out vec2 at;
out vec4 air;
void main() {
    vec3 point = toWorld[3].xyz;
    point.xz += vertexPosition.xz * 2.0 * mark.x;
    at = vertexPosition.xz * 3.0;
    gl_Position = lyingOnWater(point);
    air = airTo(point);
}
#endif

#ifdef FRAGMENT
uniform vec4 mark;
in vec2 at;
in vec4 air;
out vec4 result;

float ring(float r, float where, float wide) {
    float d = abs(r - where) / wide;
    return smoothstep(1.0, 0.35, d) + exp(-d * 0.75) * 0.35;
}

void main() {
    float time = eye.w;
    vec2 wobble = texture(ripples, at * 0.11 + time * 0.02).xy - 0.5;
    vec2 p = at + wobble * 0.05;
    float r = length(p);
    float turn = atan(p.y, p.x);
    vec4 c = vec4(0.0);
    float solid;
#if defined(TARGET)
    float breath = 0.5 + 0.5 * sin(time * 4.0);
    float away = abs(r - 0.80 - 0.03 * breath);
    float core = smoothstep(0.17, 0.13, away);
    float halo = smoothstep(0.30, 0.22, away) * 0.95 + smoothstep(0.8, 0.0, r) * 0.10;
    float dashes = smoothstep(0.30, 0.45, sin(turn * 6.0 + time * 1.2) * 0.5 + 0.5) * smoothstep(0.06, 0.04, abs(r - 1.20));
    c = vec4(mix(vec3(0.95, 0.36, 0.05), vec3(1.0, 0.97, 0.86), smoothstep(0.09, 0.05, away)), max(core, halo));
    c = mix(c, vec4(1.0, 0.84, 0.58, 1.0), dashes);
    solid = max(max(core, dashes), 0.9);
#else
    float glow = exp(-r * r * 2.4);
    float rays = 0.75 + 0.25 * sin(turn * 9.0 + time * 0.8) * sin(turn * 5.0 - time * 0.5);
    float run = fract(time * 0.28), next = fract(time * 0.28 + 0.5);
    float rings = ring(r, 0.25 + 0.85 * run, 0.045) * (1.0 - run) * smoothstep(0.0, 0.2, run)
        + ring(r, 0.25 + 0.85 * next, 0.045) * (1.0 - next) * smoothstep(0.0, 0.2, next) + ring(r, 0.70, 0.045) * 0.9;
    float spark = smoothstep(0.62, 0.75, texture(ripples, at * 0.6 - time * 0.03).x) * smoothstep(1.0, 0.2, r);
#if defined(HOTSPOT)
    vec3 deep = vec3(1.0, 0.72, 0.20), bright = vec3(1.0, 0.95, 0.66);
#else
    vec3 deep = vec3(0.62, 0.36, 1.0), bright = vec3(0.94, 0.84, 1.0);
#endif
    float light = glow * rays * 0.95 + rings * 0.9 + spark * 0.4;
    c = vec4(mix(deep, bright, clamp(light * 0.8, 0.0, 1.0)), clamp(light, 0.0, 0.92));
    solid = 0.80;
#endif
    c.a *= smoothstep(1.42, 1.05, r) * mark.y;
    // Halos add their light, only what is bright covers the water.
    result = vec4(mix(c.rgb, air.rgb, air.a * 0.4) * c.a, c.a * solid);
}
#endif
