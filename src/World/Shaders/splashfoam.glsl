// Where something broke the surface: foam, torn by the waves, and rings that run out.
#include "lake"

#ifdef VERTEX
uniform vec4 spread;  // seconds, radius, height, a random number
out vec3 point;
out vec2 across;
out vec4 air;

void main() {
    float wide = spread.y * (1.6 + 5.5 * (1.0 - exp(-spread.x * 1.1)));
    across = vertexUv;
    point = (toWorld * vec4(vertexUv.x * wide, 0.03, vertexUv.y * wide, 1.0)).xyz;
    air = airTo(point);
    gl_Position = lyingOnWater(point);
}
#endif

#ifdef FRAGMENT
uniform vec4 spread;
in vec3 point;
in vec2 across;
in vec4 air;
out vec4 result;

void main() {
    float r = length(across), time = spread.x;
    vec3 white = mix(skyLight.rgb, vec3(1.0), 0.80);
    vec2 p = point.xz / max(spread.y, 0.05) * 0.16 + spread.w * 7.0;
    float torn = texture(noise, p).r * 0.6 + texture(noise, p * 2.7 + 0.3).r * 0.4;
    // The boil in the middle, which tears and sinks.
    float boil = smoothstep(0.42, 0.0, r) * smoothstep(1.9, 0.2, time);
    float foam = smoothstep(0.60 - 0.34 * boil, 0.80 - 0.22 * boil, torn) * smoothstep(0.55, 0.15, r) * smoothstep(2.3, 0.7, time);
    // Three rings, the first the highest.
    float rings = 0.0;
    for (int i = 0; i < 3; i++) {
        float at = 0.88 - 0.20 * float(i) - 0.03 * sin(atan(across.x, across.y) * 5.0 + float(i) * 2.0 + spread.w * 20.0);
        rings += smoothstep(0.045, 0.0, abs(r - at)) * (0.75 - 0.2 * float(i));
    }
    rings *= smoothstep(2.4, 0.5, time) * smoothstep(0.0, 0.12, time) * (0.35 + 0.9 * torn);
    float alpha = clamp(foam * 0.62 + rings * 0.5, 0.0, 0.9) * smoothstep(1.0, 0.93, r);
    result = vec4(mix(white, air.rgb, air.a), alpha);
}
#endif
