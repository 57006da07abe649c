// Things that one looks at closely: colour from the corners, times a texture when there is one.
// In a mesh, colour.a darkens corners and folds and extra.y makes a surface glossy; what is see-through sets THIN.
#include "world"

#ifdef VERTEX
out vec3 point;
out vec3 normal;
out vec2 uv;
out vec4 colour;
out vec4 air;
out float gloss;
void main() {
    vec4 at = meshToWorld * vec4(vertexPosition, 1.0);
    point = at.xyz;
    normal = mat3(meshToWorld) * vertexNormal;
    uv = vertexUv;
    gloss = vertexExtra.y;
    colour = vertexColour;
    air = airTo(point);
    gl_Position = worldToClip * at;
}
#endif

#ifdef FRAGMENT
in vec3 point;
in vec3 normal;
in vec2 uv;
in vec4 colour;
in vec4 air;
in float gloss;
out vec4 result;
uniform vec4 tint;
#ifdef TEXTURED
uniform sampler2D picture;
#endif
#ifdef LIMELIGHT
uniform float inLimelight;
#endif
void main() {
#if defined(THIN) || defined(UNLIT)
    vec4 c = colour * tint;
    float open = 1.0;
#else
    vec4 c = vec4(colour.rgb, 1.0) * tint;
    float open = colour.a;
#endif
#ifdef TEXTURED
    c *= texture(picture, uv);
#endif
#ifndef UNLIT
#ifdef LIMELIGHT
    vec3 n = normalize(normal);
    vec3 staged = c.rgb * limelight(n, normalize(eye.xyz - point), open);
    c.rgb = inTheLight(c.rgb, point, n, open, gloss);
    c.rgb = mix(c.rgb, c.rgb * 0.24 + staged * 0.90, inLimelight);
#else
    c.rgb = inTheLight(c.rgb, point, normalize(normal), open, gloss);
#endif
    c.rgb = mix(c.rgb, air.rgb, air.a);
#endif
    result = c;
}
#endif
