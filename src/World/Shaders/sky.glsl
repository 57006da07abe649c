#include "lake"

#ifdef VERTEX
out vec3 way;
void main() {
    way = vertexPosition;
    gl_Position = worldToClip * vec4(eye.xyz + vertexPosition, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 way;
out vec4 result;
uniform vec4 tint;  // grey changes nothing
void main() {
    vec3 d = normalize(way);
#ifdef UNDER_WATER
    result = vec4(openWater(d), 1.0);
#else
    d.y = max(d.y, 0.0);
    vec3 c = skyIn(d);
    float s = max(dot(d, sunDirection.xyz), 0.0);
    vec2 q = d.xz / (d.y + 0.16);
    float n = texture(noise, q * vec2(0.13, 0.17) + eye.w * 0.0012).r * 0.62 + texture(noise, q * vec2(0.37, 0.52) + eye.w * 0.002).r * 0.38;
    float thin = smoothstep(streakShape.x, streakShape.x + streakShape.y, n) * streaks.w * smoothstep(0.03, 0.13, d.y);
    vec3 lit = mix(streaks.rgb, sunColour.rgb * 0.6 + 0.45, clamp(s * s * s * 0.75, 0.0, 1.0));
    lit *= 1.0 - 0.16 * smoothstep(streakShape.x + streakShape.y * 0.8, streakShape.x + streakShape.y * 2.2, n);
    c = mix(c, lit, thin);
    float s4 = s * s * s * s;
    float s8 = s4 * s4;
    float s64 = s8 * s8; s64 *= s64; s64 *= s64;
    c += fogSunColour.rgb * (s4 * s * s * s * 0.26 + s64 * s8 * s8 * 0.5) * streakShape.z;
    // The disc is never darker than the glare around it.
    c = mix(c, max(c, vec3(1.0, 0.97, 0.84)), smoothstep(0.99905, 0.99935, s) * streakShape.w * (1.0 - 0.5 * thin));
    c = mix(c, vec3(0.66, 0.74, 0.92) * (0.55 + 0.9 * n), sunColour.w * 0.7);
    result = vec4(c * tint.rgb * 2.0, 1.0);
#endif
}
#endif
