#include "effect"

#ifdef FRAGMENT
uniform vec4 grade; // contrast, saturation, darkness of the corners
uniform vec3 shadowTint;
uniform vec3 lightTint;
const vec3 weights = vec3(0.3, 0.59, 0.11);

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec3 c = texture(picture, uv).rgb;

    // Along an edge, mix with the neighbours on both sides of it.
    float a = dot(texture(picture, uv + pixel * vec2(-0.5, -0.5)).rgb, weights);
    float b = dot(texture(picture, uv + pixel * vec2(0.5, -0.5)).rgb, weights);
    float d = dot(texture(picture, uv + pixel * vec2(-0.5, 0.5)).rgb, weights);
    float e = dot(texture(picture, uv + pixel * vec2(0.5, 0.5)).rgb, weights);
    vec2 g = vec2((d + e) - (a + b), (a + d) - (b + e));
    vec2 along = clamp(g / (min(abs(g.x), abs(g.y)) + 0.02), -3.0, 3.0) * pixel;
    vec3 smoothed = 0.5 * (texture(picture, uv + along * 0.30).rgb + texture(picture, uv - along * 0.30).rgb);
    c = mix(c, smoothed, smoothstep(0.02, 0.10, max(abs(g.x), abs(g.y))) * 0.9);

    c = clamp(c * 1.07, 0.0, 1.3);
    c = clamp(c * (1.0 + 0.10 * c) / (1.0 + 0.10 * c * c), 0.0, 1.0);
    c = mix(c, c * c * (3.0 - 2.0 * c), grade.x);
    float light = dot(c, weights);
    c = mix(vec3(light), c, grade.y) + shadowTint * (1.0 - light) * (1.0 - light) + lightTint * light;
    vec2 q = uv - 0.5;
    result = vec4(c * (1.0 - grade.z * dot(q, q)), 1.0);
}
#endif
