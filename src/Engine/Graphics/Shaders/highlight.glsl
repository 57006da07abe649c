// The outline of highlighted things. A mask is a depth buffer: whatever is nearer than its far plane is inside.
#include "effect"

#ifdef FRAGMENT
// ACROSS and DOWN: x is the blur's radius in texels; y: 1 leaves out the inside; z: 1 for a hard edge. COMPOSITE: the color.
uniform vec4 settings;
uniform sampler2D occludeMap;

float read(vec2 at) {
#ifdef ACROSS
    return float(textureLod(picture, at, 0.0).r < 1.0);
#else
    return textureLod(picture, at, 0.0).r;
#endif
}

// A tent filter with `stride` texels between its taps.
float blur(vec2 way, float stride) {
    vec2 texel = way / vec2(textureSize(picture, 0));
    float sum = read(uv) * settings.x, weights = settings.x;
    for (float far = stride; far < settings.x; far += stride) {
        sum += (read(uv + texel * far) + read(uv - texel * far)) * (settings.x - far);
        weights += 2.0 * (settings.x - far);
    }
    return sum / weights;
}

void main() {
#if defined(ACROSS)
    result = vec4(blur(vec2(1.0, 0.0), 1.0));
#elif defined(DOWN)
    float blurred = blur(vec2(0.0, 1.0), 1.5);
    float strength = mix(min(blurred * 3.0, 1.0), smoothstep(0.04, 0.12, blurred), settings.z);
    result = vec4(strength, settings.y * float(textureLod(occludeMap, uv, 0.0).r < 1.0), 0.0, 1.0);
#else
    // The mask may be coarse. On a transparent ground the picture's own alpha knows the edge better.
    vec2 glow = textureLod(picture, uv, 0.0).rg;
    float covered = min(glow.g * 4.0, 1.0) * textureLod(occludeMap, uv, 0.0).a;
    result = vec4(settings.rgb, settings.a * glow.r * (1.0 - covered));
#endif
}
#endif
