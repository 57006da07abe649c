// A waterline across the lens: the near side's picture, the other side's beyond the line, and drops that run down.
#include "effect"

#ifdef FRAGMENT
uniform sampler2D beyond;
uniform sampler2D drops;
uniform vec4 line;  // height of the line, -1 to 1; whether the picture is from below; seconds that drops have been running; which drops
uniform vec4 film;  // colour, height of its waves

void main() {
    float time = eye.w;
    float x = (uv.x - 0.5) * pictureSize.x * pictureSize.w * 2.0;
    float y = uv.y * 2.0 - 1.0;
    float surface = line.x + film.w * (0.046 * sin(x * 2.3 + time * 3.1) + 0.022 * sin(x * 5.1 - time * 4.7) + 0.010 * sin(x * 11.0 + time * 8.0));
    float up = y - surface;

    // The water climbs the glass a little and bends what is behind it.
    vec2 at = uv;
    at.y += 0.05 * film.w * film.w * exp(-abs(up) * 22.0) * sign(up);
    vec4 drop = vec4(0.5, 0.5, 0.0, 0.0);
    if (line.z > 0.0 && up > 0.0) {
        float fading = smoothstep(1.15, 0.35, line.z);
        drop = texture(drops, vec2(uv.x * pictureSize.x * pictureSize.w, uv.y) * (0.85 + 0.5 * line.w) + vec2(line.w * 7.3, line.w * 3.1 + line.z * line.z * 0.30));
        // Only towards the right edge or a corner below, each time another: the middle belongs to the fish, and the angler's face
        // is in the upper half.
        float way = mix(-2.0, 0.1, fract(line.w * 12.0));
        vec2 aside = (uv - 0.5) * vec2(2.0, 1.6), wet = vec2(cos(way), sin(way));
        drop.a *= 0.5 * fading * smoothstep(0.70, 1.00, length(aside)) * smoothstep(0.15, 0.75, dot(normalize(aside), wet));
        at -= (drop.xy - 0.5) * 0.30 * drop.a;
    }
    bool fromPicture = up > 0.0 == line.y < 0.5;
    vec3 c = fromPicture ? texture(picture, at).rgb : texture(beyond, at).rgb;
    c += drop.a * drop.b * 0.65 - drop.a * 0.06;

    // Below the line the film is thick and dark, on it light runs along.
    float thick = up < 0.0 ? exp(up * 16.0) : 0.0;
    c = mix(c, film.rgb * 0.55, thick * 0.50);
    float edge = smoothstep(0.020, 0.004, abs(up + 0.006));
    c = mix(c, mix(film.rgb, vec3(1.0), 0.75), edge * (0.65 + 0.35 * sin(x * 4.0 + time * 3.0)) * 0.9);
    result = vec4(c, 1.0);
}
#endif
