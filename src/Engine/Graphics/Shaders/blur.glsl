#include "effect"

#ifdef FRAGMENT
uniform float strength;

void main() {
    vec2 h = 0.5 / vec2(textureSize(picture, 0));
#if defined(SHOW)
    result = vec4(texture(picture, uv).rgb, strength);
#elif defined(LARGER)
    // Eight places around the pixel: the corners count double.
    vec3 sum = texture(picture, uv + vec2(-2.0 * h.x, 0.0)).rgb + texture(picture, uv + vec2(2.0 * h.x, 0.0)).rgb
        + texture(picture, uv + vec2(0.0, -2.0 * h.y)).rgb + texture(picture, uv + vec2(0.0, 2.0 * h.y)).rgb;
    sum += 2.0 * (texture(picture, uv - h).rgb + texture(picture, uv + h).rgb
        + texture(picture, uv + vec2(h.x, -h.y)).rgb + texture(picture, uv + vec2(-h.x, h.y)).rgb);
    result = vec4(sum / 12.0, 1.0);
#else
    vec3 sum = 4.0 * texture(picture, uv).rgb + texture(picture, uv - 2.0 * h).rgb + texture(picture, uv + 2.0 * h).rgb
        + texture(picture, uv + vec2(2.0 * h.x, -2.0 * h.y)).rgb + texture(picture, uv + vec2(-2.0 * h.x, 2.0 * h.y)).rgb;
    result = vec4(sum / 8.0, 1.0);
#endif
}
#endif
