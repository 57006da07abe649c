// A lake's map. It is drawn once, with light and eye of its own. extra.x is the distance to the shore: below 0 is water.
#include "world"

#ifdef VERTEX
uniform mat4 toClip;
uniform mat4 toShadow;
out vec3 point, normal, inShadowMap;
out vec4 colour;
out float toShore;
void main() {
    vec4 at = meshToWorld * vec4(vertexPosition, 1.0);
    point = at.xyz;
    normal = normalize(mat3(meshToWorld) * vertexNormal);
    inShadowMap = (toShadow * vec4(point + normal * 0.14, 1.0)).xyz * 0.5 + 0.5;
    colour = vertexColour;
#ifdef INSTANCED
    colour.rgb *= instanceData.rgb * 1.15;
#endif
    toShore = vertexExtra.x;
    gl_Position = toClip * at;
}
#endif

#ifdef FRAGMENT
in vec3 point, normal, inShadowMap;
in vec4 colour;
in float toShore;
out vec4 result;
uniform sampler2D shadows;
uniform vec3 towardsSun, sunlight, deep, shallow;

float inTheSun() {
    const vec2 taps[4] = vec2[4](vec2(-0.5, -1.3), vec2(1.3, -0.5), vec2(0.5, 1.3), vec2(-1.3, 0.5));
    float sum = 0.0;
    for (int i = 0; i < 4; i++)
        sum += step(inShadowMap.z - 0.0012, textureLod(shadows, inShadowMap.xy + taps[i] / vec2(textureSize(shadows, 0)), 0.0).r);
    return sum * 0.25;
}

vec3 water(float depth, float sun) {
    float waves = sin(point.z * 2.6 + sin(point.x * 0.9 + point.z * 0.4) * 1.7) * sin(point.x * 0.55 - point.z * 0.8);
    vec3 c = mix(shallow, deep, 1.0 - exp(-depth * 0.5)) * (1.0 + waves * 0.05);
    float foam = smoothstep(0.32, 0.16, depth + waves * 0.06) * 0.85 + smoothstep(0.14, 0.0, abs(depth - 0.85 + waves * 0.12)) * 0.16;
    return mix(c, vec3(1.0, 0.99, 0.94), foam) * mix(vec3(0.70, 0.78, 0.86), vec3(1.0), sun);
}

void main() {
    float sun = inTheSun();
    vec3 n = normalize(normal);
    vec3 ambient = mix(vec3(0.46, 0.44, 0.44), vec3(0.56, 0.63, 0.74), n.y * 0.5 + 0.5) * mix(0.55, 1.0, colour.a);
    vec3 c = colour.rgb * (ambient + sunlight * 0.68 * smoothstep(-0.2, 0.9, dot(n, towardsSun)) * sun);
    if (toShore < 0.0)
        c = water(-toShore, sun);
    result = vec4(mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, 1.12), 1.0);
}
#endif
