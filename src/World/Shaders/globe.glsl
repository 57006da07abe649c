// The earth in the night sky, worked out for every pixel. `picture` holds the land by longitude and latitude; the sea is clear in it.
#include "effect"

#ifdef FRAGMENT
uniform vec3 ball; // center and radius in pixels
uniform vec3 facing; // longitude, and sine and cosine of the latitude, of the point that faces the viewer

vec3 earth(vec2 q) {
    float z = sqrt(max(1.0 - dot(q, q), 0.0));
    vec2 place = vec2(atan(q.x, z * facing.z - q.y * facing.y) + facing.x, -asin(clamp(q.y * facing.z + z * facing.y, -1.0, 1.0)));
    vec4 land = textureLod(picture, place / vec2(6.2831853, 3.1415927) + 0.5, 0.0);
    float fromLight = length(q - vec2(-0.3, 0.42)) / 1.6;
    vec3 sea = mix(mix(vec3(0.42, 0.78, 0.78), vec3(0.18, 0.56, 0.64), min(fromLight / 0.45, 1.0)), vec3(0.07, 0.31, 0.42), max(fromLight - 0.45, 0.0) / 0.55);
    vec3 c = sea * (1.0 - land.a) + land.rgb;
    c = mix(c, vec3(1.0, 0.95, 0.78), 0.2 * max(1.0 - fromLight / 0.4, 0.0));
    c = mix(c, vec3(0.02, 0.14, 0.21), 0.7 * smoothstep(0.45, 1.05, fromLight));
    return mix(c, vec3(0.84, 0.96, 0.92), 0.5 * smoothstep(0.2, 0.05, z));
}

void main() {
    vec2 q = (gl_FragCoord.xy - ball.xy) / ball.z;
    float away = length(q);
    vec3 c = mix(mix(vec3(0.16, 0.50, 0.58), vec3(0.08, 0.31, 0.42), min(uv.y / 0.45, 1.0)), vec3(0.04, 0.16, 0.24), max(uv.y - 0.45, 0.0) / 0.55);
    float glow = clamp((1.2 - away) / 0.2, 0.0, 1.0);
    c = mix(c, mix(vec3(0.56, 0.88, 0.86), vec3(1.0, 0.89, 0.65), glow * glow * glow), glow * glow * 0.55);
    float cover = clamp((1.0 - away) * ball.z, 0.0, 1.0);
    if (cover > 0.0)
        c = mix(c, earth(q), cover);
    result = vec4(c, 1.0);
}
#endif
