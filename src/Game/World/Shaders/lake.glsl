// What all shaders of a lake share: its waves, its water and its sky.
#include "world"

layout(std140) uniform Lake {
    vec4 waves[4];       // direction x and z, waves per 6.28 m, height
    vec4 waveShape;      // how fast they flatten with distance, height where foam begins and covers, wind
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
    mat4 worldToMirror;  // where the reflected picture shows a point
};

uniform sampler2D noise;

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

vec3 skyIn(vec3 way) {
    float up = max(way.y, 0.0);
    vec3 c = mix(skyHorizon.rgb, skyMiddle.rgb, smoothstep(0.0, 0.20, up));
    return mix(c, skyTop.rgb, smoothstep(0.12, 0.62, up));
}
