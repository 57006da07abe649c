// Light that plays just under the surface: a sheet that follows the eye, with a picture that stays in place.
#include "lake"

#ifdef VERTEX
out vec3 at;
void main() {
    at = vertexPosition + vec3(eye.x, 0.0, eye.z);
    gl_Position = worldToClip * vec4(at, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 at;
out vec4 result;
uniform sampler2D picture;
void main() {
    float light = smoothstep(0.45, 1.0, texture(picture, at.xz * 0.16).r);
    float near = 1.0 - smoothstep(3.0, 11.0, length(at.xz - eye.xz));
    float fromBelow = smoothstep(0.2, 1.0, at.y - eye.y);
    result = vec4(mix(waterLit.rgb, vec3(0.8, 1.0, 0.85), 0.7), 0.22 * light * near * fromBelow * waterMiddle.w);
}
#endif
