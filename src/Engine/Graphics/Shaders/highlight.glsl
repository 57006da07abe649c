// The outline of highlighted things. A mask is a depth buffer: whatever is nearer than its far plane is inside.
#include "effect"

#ifdef FRAGMENT
// ACROSS and DOWN: the blur's reach in x and y; z: 1 leaves out the inside; w: 1 for a hard edge. COMPOSITE: the color.
uniform vec4 settings;
uniform sampler2D occludeMap;

void main() {
#if defined(ACROSS)
    vec2 third = settings.xy / 3.0;
    vec3 right = vec3(textureLod(picture, uv + third, 0.0).r, textureLod(picture, uv + 2.0 * third, 0.0).r, textureLod(picture, uv + 3.0 * third, 0.0).r);
    vec3 left = vec3(textureLod(picture, uv - third, 0.0).r, textureLod(picture, uv - 2.0 * third, 0.0).r, textureLod(picture, uv - 3.0 * third, 0.0).r);
    float middle = float(textureLod(picture, uv, 0.0).r < 1.0);
    result = vec4(middle * 0.25 + dot(2.0 - step(1.0, right) - step(1.0, left), vec3(0.1875, 0.125, 0.0625)));
#elif defined(DOWN)
    vec2 near = settings.xy * 0.22, far = settings.xy * 0.72;
    float blurred = 0.33 * (textureLod(picture, uv + near, 0.0).r + textureLod(picture, uv - near, 0.0).r)
        + 0.17 * (textureLod(picture, uv + far, 0.0).r + textureLod(picture, uv - far, 0.0).r);
    float strength = mix(min(blurred * 2.6, 1.0), smoothstep(0.04, 0.12, blurred), settings.w);
    result = vec4(strength * (1.0 - settings.z * float(textureLod(occludeMap, uv, 0.0).r < 1.0)));
#else
    result = vec4(settings.rgb, settings.a * textureLod(picture, uv, 0.0).r);
#endif
}
#endif
