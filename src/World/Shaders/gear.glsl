// Rods, reels, hooks and lures: colour from the corners, painted wood to polished metal.
// vertexExtra: how much it mirrors, how far it sways.
#include "world"

#ifdef VERTEX
uniform vec4 sway;   // phase, strength, size of the model, -
out vec3 point;
out vec3 normal;
out vec4 colour;
out float metal;
out vec4 air;
void main() {
    vec3 p = vertexPosition;
    float s = vertexExtra.y * sway.y * sway.z;
    p.x += s * sin(sway.x + p.z * 9.0 / sway.z + p.y * 5.0 / sway.z);
    p.y += s * 0.7 * sin(sway.x * 1.3 + p.x * 11.0 / sway.z);
    vec4 at = meshToWorld * vec4(p, 1.0);
    point = at.xyz;
    normal = mat3(meshToWorld) * vertexNormal;
    colour = vertexColour;
    metal = vertexExtra.x;
    air = airTo(point);
    gl_Position = worldToClip * at;
}
#endif

#ifdef FRAGMENT
in vec3 point;
in vec3 normal;
in vec4 colour;
in float metal;
in vec4 air;
out vec4 result;

#ifdef UNDER_WATER
#define SKY waterLit.rgb
#define GROUND waterDeep.rgb
#define SUN waterLit.rgb
#else
#define SKY skyLight.rgb
#define GROUND groundLight.rgb
#define SUN sunColour.rgb
#endif

void main() {
    vec3 n = normalize(normal), toEye = normalize(eye.xyz - point);
    if (!gl_FrontFacing)
        n = -n;
    vec3 plain = inTheLight(colour.rgb, point, n, 1.0, 0.1);
    // A sky with a bright rim over a dark ground makes metal look like metal.
    vec3 r = reflect(-toEye, n);
    float sky = smoothstep(-0.25, 0.15, r.y), rim = smoothstep(0.0, 0.18, r.y) * (1.0 - smoothstep(0.18, 0.6, r.y));
    vec3 mirrored = mix(GROUND * 0.45, SKY * 0.95, sky) + vec3(0.55) * rim;
    vec3 shown = mix(plain, mirrored * mix(colour.rgb, vec3(1.0), 0.12) * 1.25, metal * 0.85);
    float glint = clamp(dot(n, normalize(sunDirection.xyz + toEye)), 0.0, 1.0);
    glint *= glint; glint *= glint; glint *= glint; glint *= glint * glint;
    shown += SUN * glint * metal * 0.8;
    result = vec4(mix(shown, air.rgb, air.a), colour.a);
}
#endif
