// Heaped clouds: the picture holds light, height and cover; the sky lends its colours.
#include "lake"

#ifdef VERTEX
out vec2 uv;
out vec4 colour;
void main() {
    uv = vertexUv;
    colour = vertexColour;
    gl_Position = worldToClip * (toWorld * vec4(vertexPosition, 1.0));
}
#endif

#ifdef FRAGMENT
in vec2 uv;
in vec4 colour;
out vec4 result;
uniform sampler2D picture;
uniform float softness;
void main() {
    vec4 t = texture(picture, uv, softness);
    vec3 c = mix(cloudShade.rgb, cloudLit.rgb, t.r);
    c = mix(skyHorizon.rgb, c, clamp(t.g * 1.5 + 0.30, 0.0, 1.0) * colour.r + 1.0 - colour.r);
    result = vec4(c, t.a * colour.a);
}
#endif
