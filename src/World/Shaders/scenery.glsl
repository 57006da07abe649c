// Land, plants and buildings: many small triangles, so the light is worked out at their corners.
// extra.x bends with the wind, extra.y lets light through; above 5 it is a lamp. colour.a darkens folds.
#ifdef CAUSTICS
#define WIDE
#endif
#include "lake"

#ifdef VERTEX
#ifdef MIRRORED
out float gl_ClipDistance[1];
#endif
#ifdef WALL
#define GROUND
#endif
#ifdef GROUND
out vec3 shaded;
out vec3 sunny;
out vec4 air;
out vec3 point;
out vec2 across;
#else
out vec3 seen;
#endif
#ifdef CAUSTICS
out vec3 plain;
out vec3 point;
out vec3 normal;
out vec4 air;
out float open;
#endif

#ifdef LARGE
out vec3 grainAt;  // where on the picture of noise, and how much of it shows through the water
#endif

#ifdef VERTEX_COLOURS
out vec3 unlit;
#endif

#ifdef FADES
out vec3 fromEye;
#ifdef LARGE
flat out float whole;  // the opacity of a solid shape, which fades as a whole, or 0
#endif
#endif

#ifdef INSTANCED
uniform float sight;  // how far away one is still seen
#endif
#if defined(WINGS) || defined(SWAYS)
uniform float animationOffset;
uniform vec2 beat;  // of wings: how fast, how far
#endif

void main() {
    vec4 at = meshToWorld * vec4(vertexPosition, 1.0);
    vec3 n = normalize(mat3(meshToWorld) * vertexNormal);
    vec3 c = vertexColour.rgb;
#ifdef VERTEX_COLOURS
    unlit = c;
#endif
#ifdef INSTANCED
    // Each plant has its own green and its own moment in the wind.
    c *= mix(vec3(0.80, 0.86, 0.98), vec3(1.20, 1.12, 0.86), instanceData.x) * instanceData.y;
#ifdef LARGE
    // The swell runs up through tall stems.
    at.xyz += vertexExtra.x * swayAt(instanceData.z - vertexPosition.y * 0.4);
#else
    at.xyz += vertexExtra.x * swayAt(instanceData.z);
#endif
#ifndef MIRRORED
    // Small ones grow out of the ground as one comes near, none is suddenly there.
    vec3 foot = instanceToWorld[3].xyz;
    at.xyz = mix(foot, at.xyz, smoothstep(sight, sight * 0.82, length(foot - eye.xyz)));
#endif
#endif
#ifdef WINGS
    at.y += vertexExtra.x * beat.y * (sin(eye.w * beat.x + animationOffset) + 0.15);
#endif
#ifdef SWAYS
    at.xyz += vertexExtra.x * swayAt(animationOffset + vertexPosition.x * 2.5) * vec3(0.3, 1.0, 2.2);
#endif
#ifdef AFLOAT
    at.y += waveAt(at.xz).x;
#endif
#ifdef MIRRORED
    gl_ClipDistance[0] = at.y;
#endif
    gl_Position = worldToClip * at;
    passWater();
#ifdef FADES
    fromEye = at.xyz - eye.xyz;
#ifdef LARGE
    whole = instanceData.w;
#endif
#endif
#ifdef LARGE
    grainAt = vec3((at.x + at.z * 0.8) * 0.16, at.y * 0.30 + at.z * 0.05, 1.0 - airTo(at.xyz).a);
#endif
#ifdef GROUND
    across = n.xz;
#endif
#ifdef CAUSTICS
    plain = c;
    point = at.xyz;
    normal = n;
    open = vertexColour.a;
    air = airTo(at.xyz);
    seen = vec3(0.0);
#else
#ifdef UNDER_WATER
    float up = n.y * 0.5 + 0.5;
    vec3 white = mix(waterLit.rgb, vec3(1.0, 0.96, 0.82), 0.6);
    vec3 light = (mix(waterDeep.rgb * 0.75, white * 0.72, up * up) + white * max(dot(n, waterSun.xyz), 0.0) * 0.5) * vertexColour.a;
    light *= exp(min(at.y, 0.0) * 0.016);
    // What is near keeps its warm colours.
    light += vec3(0.62, 0.44, 0.34) * exp(-length(at.xyz - eye.xyz) * 0.11) * vertexColour.a;
    vec4 fog = airTo(at.xyz);
    vec3 lit = c * (light + min(vertexExtra.y, 1.0) * 0.34);
#ifdef LARGE
    // A lake is known by their colours, so they keep them farther off.
    lit += c * vec3(0.42, 0.22, 0.16) * (0.55 + 0.45 * n.y) * (1.0 - exp(-length(at.xyz - eye.xyz) * 0.2));
    fog.a *= mix(0.62, 1.15, fog.a);
#else
    lit = mix(lit, lit * waterMiddle.rgb * 2.0, clamp(length(at.xyz - eye.xyz) * 0.035, 0.0, 0.42));
#endif
#ifdef GROUND
    shaded = lit; sunny = vec3(0.0); air = fog; point = at.xyz;
#else
    seen = mix(lit, fog.rgb, fog.a);
#endif
#else
    float wrapped = clamp(dot(n, sunDirection.xyz) * 0.62 + 0.38, 0.0, 1.0);
    vec3 toEye = normalize(eye.xyz - at.xyz);
    float through = max(-dot(toEye, sunDirection.xyz), 0.0);
    through *= through; through *= through * vertexExtra.y;
    vec3 ambient = c * mix(groundLight.rgb, skyLight.rgb, n.y * 0.5 + 0.5) * vertexColour.a;
    vec3 sun = c * sunColour.rgb * (wrapped * wrapped + through * 0.9) * mix(1.0, vertexColour.a, 0.5);
    if (vertexExtra.y > 5.0) {
        ambient = c * 1.25;
        sun = vec3(0.0);
    }
    vec4 fog = airTo(at.xyz);
#ifdef GROUND
    shaded = ambient; sunny = sun; air = fog; point = at.xyz;
#else
    seen = mix(ambient + sun, fog.rgb, fog.a);
#endif
#endif
#endif
}
#endif

#ifdef FRAGMENT
out vec4 result;
#ifdef FADES
uniform vec2 fade;  // metres at which nothing is left, and at which fading begins
in vec3 fromEye;
#ifdef LARGE
flat in float whole;
#endif
float opacity() {
#ifdef LARGE
    if (whole > 0.0)
        return whole;
#endif
    float shown = min((length(fromEye) - fade.x) / (fade.y - fade.x), 1.0);
    if (shown <= 0.0)
        discard;
    return shown;
}
#else
float opacity() { return 1.0; }
#endif
#ifdef VERTEX_COLOURS
in vec3 unlit;
void main() { result = vec4(unlit, 1.0); }
#elif defined(WALL)
in vec3 shaded;
in vec3 sunny;
in vec4 air;
in vec3 point;
in vec2 across;
uniform sampler2D picture;
void main() {
    float along = abs(across.x) > abs(across.y) ? point.z : point.x;
    vec3 c = (shaded + sunny) * texture(picture, vec2(along * 0.022, -point.y * 0.036)).rgb * 2.0;
    c /= 1.0 + max(c.r - 0.80, 0.0) * 0.55;
    result = vec4(mix(c, air.rgb, air.a), 1.0);
}
#elif defined(GROUND)
in vec3 shaded;
in vec3 sunny;
in vec4 air;
in vec3 point;
uniform sampler2D landGrain;
void main() {
    float grain = texture(landGrain, point.xz * 0.0225).r * 2.0 - 1.0;
    result = vec4(mix((shaded + sunny) * (1.0 + grain * 0.55), air.rgb, air.a), 1.0);
}
#elif defined(CAUSTICS)
in vec3 plain;
in vec3 point;
in vec3 normal;
in vec4 air;
in float open;
void main() {
    vec3 c = plain;
#ifdef BED
    float patches = texture(noise, point.xz * 0.35).r + texture(noise, point.xz * 0.09).r - 1.0;
    float grain = texture(noise, point.xz * 1.7).r - 0.5;
    // Steep banks are rock in ledges, without weeds; the pattern of the flat ground would run down them in streaks.
    float steep = 1.0 - smoothstep(0.45, 0.75, normalize(normal).y);
    float ledges = texture(noise, vec2((point.x + point.z) * 0.06, point.y * 0.2)).r - 0.5;
    c *= 1.35 + (patches * 0.7 + grain * 0.6) * (1.0 - steep * 0.75) + ledges * steep * 1.2;
    c = mix(c, vec3(0.30, 0.42, 0.22), smoothstep(0.05, 0.22, patches) * 0.55 * (1.0 - steep));
#endif
#ifdef UNDER_WATER
    c *= lightBelow(point, normalize(normal), open);
#endif
    result = vec4(mix(c, air.rgb, air.a), opacity());
}
#elif defined(LARGE)
in vec3 seen;
in vec3 grainAt;
void main() { result = vec4(seen * (1.0 + (texture(noise, grainAt.xy).r - 0.5) * 1.1 * grainAt.z), opacity()); }
#else
in vec3 seen;
void main() { result = vec4(seen, opacity()); }
#endif
#endif
