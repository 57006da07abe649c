// Plain lit things: colour from the corners, times a texture when there is one.
#include "world"

#ifdef VERTEX
out vec3 point;
out vec3 normal;
out vec2 uv;
out vec4 colour;
out vec4 air;
void main() {
    vec4 at = meshToWorld * vec4(vertexPosition, 1.0);
    point = at.xyz;
    normal = mat3(meshToWorld) * vertexNormal;
    uv = vertexUv;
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
out vec4 result;
uniform vec4 tint;
#ifdef TEXTURED
uniform sampler2D picture;
#endif
void main() {
    vec4 c = colour * tint;
#ifdef TEXTURED
    c *= texture(picture, uv);
#endif
#ifndef UNLIT
    vec3 n = normalize(normal);
    c.rgb *= ambientLight(n) + sunColour.rgb * smoothstep(-0.15, 0.75, dot(n, sunDirection.xyz));
    c.rgb = mix(c.rgb, air.rgb, air.a);
#endif
    result = c;
}
#endif
