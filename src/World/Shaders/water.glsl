// The surface of the lake, from above and from below.
#define WIDE
#include "lake"

PASSED vec4 point;      // w: height of the waves
#ifdef HOLE
flat PASSED vec3 hole;  // middle and half the width of the square that a splash moves
#endif
#ifdef SOFTWARE
PASSED vec3 calm;       // what is left of the wide, the small and the finest ripples at this distance
#endif
#ifndef UNDER_WATER
PASSED vec2 slope;
PASSED vec4 air;
PASSED vec3 mirrored;   // where the mirrored picture shows the point, times the last one

// The same everywhere, and flat from the corners: a software renderer takes ten times as long to read a uniform at every pixel.
flat PASSED vec4 eyeAt, deep, shallow, foamLook;
flat PASSED vec4 sun;   // towards the sun; w: strength of a flash of lightning
flat PASSED vec4 glow;  // of the sun on the water; w: strength of the glitter
flat PASSED vec4 drift; // how far the wide and the small ripples have come
flat PASSED vec4 finer; // how far the finest ones have come, height of the water where white caps begin, 1 / metres until they cover it
flat PASSED vec4 mapAt; // place and scale of the depth map; w: how far the bands of foam have come
#ifdef RAIN
flat PASSED float rainfall;
#endif
#endif

#ifdef VERTEX
#ifdef SOFTWARE
// Where a pixel covers several ripples they cancel out. Mipmaps would see to that, but a software renderer is slow with them.
vec3 calmAt(vec3 way) {
#ifdef UNDER_WATER
    const vec3 ripplesPerMetre = vec3(0.055, 0.14, 0.0);
#else
    const vec3 ripplesPerMetre = vec3(0.075, 0.235, 0.85);
#endif
    float pixelsPerRadian = 0.5 * pictureSize.y * length(vec3(worldToClip[0].y, worldToClip[1].y, worldToClip[2].y));
    vec3 covered = ripplesPerMetre * dot(way, way) / (max(abs(way.y), 0.1) * pixelsPerRadian);
    return 1.0 / (1.0 + 200.0 * covered * covered);
}
#endif

void main() {
    vec3 at = (toWorld * vec4(vertexPosition, 1.0)).xyz;
    vec3 wave = waveAt(at.xz);
#ifndef UNDER_WATER
    vec4 place = worldToMirror * vec4(at.x, wave.x * 0.35, at.z, 1.0);
    mirrored = vec3((place.xy + place.w) * 0.5, place.w);
    slope = wave.yz - vertexNormal.xz / vertexNormal.y;
#endif
    at.y += wave.x + splash.w;
    point = vec4(at, wave.x);
    gl_Position = worldToClip * vec4(at, 1.0);
    passWater();
#ifdef HOLE
    hole = splash.xyz;
#endif
#ifdef SOFTWARE
    calm = calmAt(at - eye.xyz);
#endif
#ifndef UNDER_WATER
    air = airTo(at) * vec4(1.0, 1.0, 1.0, 0.92);

    float time = eye.w;
    eyeAt = eye;
    deep = waterDepths;
    shallow = waterShallows;
    foamLook = waterFoam;
    sun = vec4(sunDirection.xyz, sunColour.w);
    glow = vec4(sunColour.rgb * glitter.x, min(glitter.x, 1.0) * 0.88);
    drift = time * vec4(0.010, 0.016, -0.022, 0.013);
    finer = vec4(time * vec2(0.05, 0.03), waveShape.y, 1.0 / (waveShape.z - waveShape.y));
    mapAt = vec4(vec3(-lakeMap.xy, 1.0) * lakeMap.z, time * 0.143239);
#ifdef RAIN
    rainfall = glitter.y;
#endif
#endif
}
#endif

#ifdef FRAGMENT
out vec4 result;
#ifndef UNDER_WATER
uniform sampler2D mirror;
uniform sampler2D lakeDepths;  // what the water hides of the floor, distance to whatever stands in the water, depth of the shallows

// The slopes of the wide, the small and the finest ripples.
void findRipples(vec2 p, out vec2 n1, out vec2 n2, out vec2 n3) {
    n1 = texture(ripples, p * 0.075 + drift.xy).xy * 2.0 - 1.0;
    n2 = texture(ripples, p * vec2(0.21, 0.26) + drift.zw).xy * 2.0 - 1.0;
#ifdef SOFTWARE
    n1 *= calm.x;
    n2 *= calm.y;
#endif
#ifdef COARSE
    n3 = (abs(fract((n1.yx + n2) * 2.3) - 0.5) - 0.25) * 0.9;
#else
    n3 = texture(ripples, p.yx * vec2(0.93, 0.78) + finer.xy).xy * 2.0 - 1.0;
#ifdef SOFTWARE
    n3 *= calm.z;
#endif
#endif
}

#ifdef RAIN
// One falling drop to a cell: the slopes of its ring, and its light.
vec3 drops(vec2 p, float start) {
    vec2 cell = floor(p);
    vec2 f = fract(p) - 0.5;
    float h = fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453);
    float time = eyeAt.w * 1.25 + h * 7.0 + start;
    float age = fract(time);
    float h2 = fract(h * 91.7 + floor(time) * 0.618);
    vec2 q = f - vec2(h2 - 0.5, fract(h2 * 13.0) - 0.5) * 0.45;
    float d = length(q);
    float x = (d - age * 0.30) * 26.0;
    float ring = exp(-x * x) * (1.0 - age) * (1.0 - age);
    return vec3(q / (d + 0.02) * ring * sin(x * 1.6 + 0.6), ring + smoothstep(0.05, 0.0, d) * step(age, 0.12));
}
#endif
#endif

void main() {
    vec2 p = point.xz;
#ifdef HOLE
    // The square lies a little over the edge of the hole that is left for it.
    vec2 fromSplash = abs(p - hole.xy) - hole.z;
    if (max(fromSplash.x, fromSplash.y) < -0.3)
        discard;
#endif
#ifdef UNDER_WATER
    vec3 toEye = eye.xyz - point.xyz;
    float far = length(toEye);
    toEye /= far;
    float time = eye.w;
    vec2 wide = texture(ripples, p * 0.055 + time * 0.008).xy - 0.5, small = texture(ripples, p * 0.14 - time * 0.012).xy - 0.5;
#ifdef SOFTWARE
    wide *= calm.x;
    small *= calm.y;
#endif
    vec2 g = wide + small;
    vec3 c = openWater(normalize(-toEye + vec3(g.x, 0.25, g.y) * 0.9));
    float line = smoothstep(0.13, 0.0, abs(g.x * 0.8 + g.y));
    c += waterLit.rgb * line * line * 0.42 * smoothstep(0.05, 0.5, -toEye.y);
    c *= vec3(0.70, 0.90, 0.88);
    result = vec4(mix(c, openWater(-toEye), 1.0 - exp(-far * waterDeep.w * 0.62)), 1.0);
#else
    vec3 toEye = eyeAt.xyz - point.xyz;
    float far = length(toEye), closeness = 1.0 / far;
    toEye *= closeness;

    vec2 n1, n2, n3;
    findRipples(p, n1, n2, n3);
    float near = max(1.0 - far * 0.0333, 0.0);
    vec2 rippled = n1 * deep.w + n2 * shallow.w + n3 * (0.055 * near);
#ifdef RAIN
    vec3 rain = (drops(p * 1.35, 0.0) + drops(p * 2.1 + 7.3, 0.37) * 0.85) * clamp(1.15 - far * 0.0385, 0.0, 1.0) * rainfall;
    rippled += rain.xy * 0.85;
#endif
    vec2 g = slope + rippled;
    vec3 n = normalize(vec3(-g.x, 1.0, -g.y));

    // Flat glances are mirrored, steep ones go into the water. High waves hardly move the mirrored picture.
    float facing = dot(n, toEye);
    float f = 1.0 - clamp(facing, 0.0, 1.0), f2 = f * f;
    float mirrors = min(f2 * f2 * (0.475 + 0.475 * f) * foamLook.w + (0.05 + 0.05 * foamLook.w), 0.93);
    vec2 shift = rippled + slope * (1.0 - min(length(slope) * 2.0, 0.75));
    vec2 uv = mirrored.xy * (1.0 / mirrored.z);
    uv += vec2(-shift.x, -abs(shift.y) * 0.5 - shift.y) * vec2(0.16, 0.34) * clamp(10.0 * closeness, 0.15, 1.0);
    vec3 reflected = texture(mirror, uv).rgb;

    vec4 map = texture(lakeDepths, p * mapAt.z + mapAt.xy);
    float height = point.w;
    vec3 body = mix(shallow.rgb, deep.rgb, map.r);
    body *= 0.92 + n1.x * 0.175 + clamp(1.2 * height, -0.14, 0.10);
    body += shallow.rgb * (ramp(0.08, 0.60, height) * 0.38 + clamp(g.y * -0.55 + 0.05, 0.0, 0.3) * 0.55);
#ifdef RAIN
    body += vec3(0.16, 0.20, 0.30) * sun.w * clamp(0.8 - g.y * 2.5, 0.2, 1.8);
#endif
    vec3 c = mix(body, reflected, mirrors);

    // The sun's path: broken up by the finest ripples, or it turns milky.
    float s = max(2.0 * facing * dot(n, sun.xyz) - dot(toEye, sun.xyz), 0.0);
    float s8 = s * s; s8 *= s8; s8 *= s8;
    float s48 = s8 * s8 * s8; s48 *= s48;
    float spark = ramp(0.30, 0.62, (s48 * s48 * s48 * 0.75 + s48 * 0.30) * clamp(0.85 + n3.x * 2.2 + n2.y * 0.8 - near * 0.6, 0.0, 1.3));
    c += glow.rgb * (s8 * 0.09 + s48 * 0.20);
    c = mix(c, vec3(1.0, 0.95, 0.78), spark * glow.w);
#ifdef RAIN
    c += vec3(0.50, 0.60, 0.64) * rain.z * 0.42;
#endif
    float cap = eased((height + n2.x * 0.16 + n3.y * 0.10 + n1.y * 0.12 - finer.z) * finer.w);
    c = mix(c, foamLook.rgb, cap * (0.45 + 0.5 * ramp(-0.25, 0.30, n3.x + n2.y)));

    // Foam where the water touches land, and bands of it that come and go.
    float reach = map.g * 3.0 - 0.6 + (n1.x + n2.y) * 0.22;
    float band = fract(reach * 0.66845 + mapAt.w + 0.25) - 0.5;
    // A low rock that a wave washes over has it at its edge only.
    float foam = ramp(0.30, 0.05, reach) * ramp(-0.25, 0.08, reach) * 0.8 + eased(1.11 - band * band * 110.0) * ramp(1.7, 0.3, reach) * 0.34 * step(0.0, reach);
    c = mix(c, foamLook.rgb, min(foam, 0.85));
    float depth = map.b * 1.7 - 0.5;
    float alpha = max(max(ramp(-0.02, 0.9, depth) * 0.62 + 0.38, mirrors), foam);
    result = vec4(mix(c, air.rgb, air.a), alpha * ramp(-0.20, -0.03, depth));
#endif
}
#endif
