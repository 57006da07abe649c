// White water that runs down a picture of foam.
#include "lake"

#ifdef VERTEX
out vec2 uv;
out vec4 air;
out float cover;
out vec3 light;
void main() {
    vec4 at = toWorld * vec4(vertexPosition, 1.0);
    uv = vertexUv;
    cover = vertexColour.a;
    air = airTo(at.xyz);
    light = skyLight.rgb * 0.85 + sunColour.rgb * 0.42;
    gl_Position = worldToClip * at;
}
#endif

#ifdef FRAGMENT
in vec2 uv;
in vec4 air;
in float cover;
in vec3 light;
out vec4 result;
uniform sampler2D picture;
uniform vec2 pictureOffset;
void main() {
    float foam = texture(picture, uv - pictureOffset).r * 0.6 + texture(picture, uv * vec2(1.9, 0.8) - pictureOffset * 1.4).r * 0.5;
    vec3 c = mix(waterShallows.rgb * 0.9, vec3(1.0), smoothstep(0.25, 0.62, foam)) * light;
    result = vec4(mix(c, air.rgb, air.a), cover * smoothstep(0.08, 0.40, foam + cover * 0.25));
}
#endif
