// What all shaders of a lake share: its waves, its water and its sky.
#include "world"

layout(std140) uniform Lake {
    vec4 waves[4];       // direction x and z, waves per 6.28 m, height
    vec4 waveShape;      // how fast they flatten with distance, height where foam begins and covers
    vec4 waterDepths;    // colour of deep water; w: ripples near
    vec4 waterShallows;  // w: ripples far
    vec4 waterFoam;      // w: how much it mirrors
    vec4 glitter;        // x: strength, y: rain
    vec4 lakeMap;        // x, z of the map's corner, 1 / size
    vec4 skyTop;
    vec4 skyMiddle;
    vec4 skyHorizon;
    vec4 streaks;        // colour of thin clouds; w: how much
    vec4 streakShape;    // where they begin, softness, glow of the sun, size of its disc
    vec4 cloudLit;
    vec4 cloudShade;
    vec4 splash;         // x, z and half the width of the square that a splash moves; the open water leaves it out; w: metres that the surface is drawn higher
    mat4 worldToMirror;  // where the reflected picture shows a point
};

uniform sampler2D noise;

// How far what stands loosely leans at its own moment: with the wind above the water, with a slow swell below.
vec3 swayAt(float moment) {
    float time = eye.w;
#ifdef UNDER_WATER
    return vec3(sin(time * 0.9 + moment) + 0.35 * sin(time * 2.1 + moment * 1.7), 0.0, 0.7 * cos(time * 0.7 + moment)) * 0.9;
#else
    float gusts = 0.75 + 0.45 * sin(time * 0.37 + moment * 0.3) * wind.w * 2.0;
    float quick = sin(time * (3.2 + 1.8 * wind.w) + moment * 2.0);
    return vec3(wind.x * (sin(time * (1.0 + 1.4 * wind.w) + moment) + 0.4 * quick) * 2.5, wind.y * quick, wind.z * cos(time * 1.3 + moment) * 1.5) * gusts;
#endif
}

float waveSpeed(float k) { return sqrt(9.8 * k) * 0.75; }

// Height of the water, and its slopes.
vec3 waveAt(vec2 at) {
    float far = length(at - eye.xz);
    float calm = 1.0 / (1.0 + far * far * waveShape.x);
    vec3 sum = vec3(0.0);
    for (int i = 0; i < 4; i++) {
        float k = waves[i].z;
        float phase = k * dot(waves[i].xy, at) + eye.w * waveSpeed(k);
        sum += vec3(sin(phase), waves[i].xy * k * cos(phase)) * waves[i].w * calm;
    }
    return sum;
}

// Lays a point on the water and answers its place in the picture. Waves are drawn in wide steps: it counts as a little
// nearer than it is, so that none covers it. An eye just above the water must not see it from below, against the sky.
vec4 lyingOnWater(inout vec3 point) {
    point.y = waveAt(point.xz).x + splash.w;
    if (eye.y > 0.0)
        point.y = min(point.y, eye.y - 0.004);
    vec4 place = worldToClip * vec4(point, 1.0), nearer = worldToClip * vec4(mix(point, eye.xyz, 0.08), 1.0);
    place.z = nearer.z / nearer.w * place.w;
    return place;
}

vec3 skyIn(vec3 way) {
    float up = max(way.y, 0.0);
    vec3 c = mix(skyHorizon.rgb, skyMiddle.rgb, smoothstep(0.0, 0.20, up));
    return mix(c, skyTop.rgb, smoothstep(0.12, 0.62, up));
}
