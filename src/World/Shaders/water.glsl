// The surface of the lake, from above and from below.
#include "lake"

#ifdef VERTEX
out vec3 point;
out vec2 slope;
out vec2 calmed;  // the slope as far as it moves the mirrored picture
out float height;
out vec4 air;
out vec3 mirrored;  // where the mirrored picture shows the point, times the last one
void main() {
    vec3 at = (toWorld * vec4(vertexPosition, 1.0)).xyz;
    vec3 wave = waveAt(at.xz);
    vec4 place = worldToMirror * vec4(at.x, wave.x * 0.35, at.z, 1.0);
    mirrored = vec3((place.xy + place.w) * 0.5, place.w);
    at.y += wave.x + splash.w;
    point = at;
    slope = wave.yz - vertexNormal.xz / vertexNormal.y;
    calmed = slope * (1.0 - clamp(length(slope) * 2.0, 0.0, 0.75));
    height = wave.x;
    air = airTo(at);
    gl_Position = worldToClip * vec4(at, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 point;
in vec2 slope;
in vec2 calmed;
in float height;
in vec4 air;
in vec3 mirrored;
out vec4 result;
#ifndef UNDER_WATER
uniform sampler2D mirror;
uniform sampler2D lakeDepths;  // what the water hides of the floor, distance to whatever stands in the water, depth of the shallows
#endif

#ifdef RAIN
// One falling drop to a cell: the slopes of its ring, and its light.
vec3 drops(vec2 p, float start) {
    vec2 cell = floor(p);
    vec2 f = fract(p) - 0.5;
    float h = fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453);
    float time = eye.w * 1.25 + h * 7.0 + start;
    float age = fract(time);
    float h2 = fract(h * 91.7 + floor(time) * 0.618);
    vec2 q = f - vec2(h2 - 0.5, fract(h2 * 13.0) - 0.5) * 0.45;
    float d = length(q);
    float x = (d - age * 0.30) * 26.0;
    float ring = exp(-x * x) * (1.0 - age) * (1.0 - age);
    return vec3(q / (d + 0.02) * ring * sin(x * 1.6 + 0.6), ring + smoothstep(0.05, 0.0, d) * step(age, 0.12));
}
#endif

#ifndef UNDER_WATER
// A sine of full turns near its highest point, and something low elsewhere.
float crest(float turns) {
    float x = fract(turns + 0.25) - 0.5;
    x *= x * 39.478;
    return 1.0 - x * (0.5 - x * 0.0417);
}
#endif

void main() {
#ifdef HOLE
    // The square that a splash moves lies a little over the edge of the hole that is left for it.
    vec2 fromSplash = abs(point.xz - splash.xy) - splash.z;
    if (max(fromSplash.x, fromSplash.y) < -0.3)
        discard;
#endif
    vec3 toEye = eye.xyz - point;
    float far = length(toEye);
    toEye /= far;
    vec2 p = point.xz;
    float time = eye.w;
#ifdef UNDER_WATER
    vec2 g = texture(ripples, p * 0.055 + time * 0.008).xy + texture(ripples, p * 0.14 - time * 0.012).xy - 1.0;
    vec3 c = openWater(normalize(-toEye + vec3(g.x, 0.25, g.y) * 0.9));
    float line = smoothstep(0.13, 0.0, abs(g.x * 0.8 + g.y));
    c += waterLit.rgb * line * line * 0.42 * smoothstep(0.05, 0.5, -toEye.y);
    c *= vec3(0.70, 0.90, 0.88);
    result = vec4(mix(c, openWater(-toEye), 1.0 - exp(-far * waterDeep.w * 0.62)), 1.0);
#else
    vec2 n1 = texture(ripples, p * 0.075 + time * vec2(0.010, 0.016)).xy * 2.0 - 1.0;
    vec2 n2 = texture(ripples, p * vec2(0.21, 0.26) - time * vec2(0.022, -0.013)).xy * 2.0 - 1.0;
#ifdef COARSE
    vec2 n3 = (abs(fract((n1.yx + n2) * 2.3) - 0.5) - 0.25) * 0.9;
#else
    vec2 n3 = texture(ripples, p.yx * vec2(0.93, 0.78) + time * vec2(0.05, 0.03)).xy * 2.0 - 1.0;
#endif
    float near = clamp(1.0 - far / 30.0, 0.0, 1.0);
    vec2 g = slope + n1 * waterDepths.w + n2 * waterShallows.w + n3 * 0.055 * near;
#ifdef RAIN
    vec3 rain = (drops(p * 1.35, 0.0) + drops(p * 2.1 + 7.3, 0.37) * 0.85) * clamp(1.15 - far / 26.0, 0.0, 1.0) * glitter.y;
    g += rain.xy * 0.85;
#endif
    vec3 n = normalize(vec3(-g.x, 1.0, -g.y));

    // Flat glances are mirrored, steep ones go into the water.
    float f = 1.0 - clamp(dot(n, toEye), 0.0, 1.0);
    float f2 = f * f;
    float mirrors = min((0.05 + 0.95 * f2 * f2 * sqrt(f)) * waterFoam.w + 0.05, 0.93);
    vec2 uv = mirrored.xy / mirrored.z;
    vec2 shift = g - slope + calmed;
    uv += vec2(-shift.x, -abs(shift.y) * 0.5 - shift.y) * vec2(0.16, 0.34) * clamp(10.0 / far, 0.15, 1.0);
    vec3 reflected = texture(mirror, clamp(uv, 0.002, 0.998)).rgb;

    vec4 map = texture(lakeDepths, (p - lakeMap.xy) * lakeMap.z);
    float depth = map.b * 1.7 - 0.5;
    vec3 body = mix(waterShallows.rgb, waterDepths.rgb, map.r);
    body *= 0.92 + n1.x * 0.175 + clamp(1.2 * height, -0.14, 0.10);
    body += waterShallows.rgb * (smoothstep(0.08, 0.60, height) * 0.38 + clamp(g.y * -0.55 + 0.05, 0.0, 0.3) * 0.55);
    body += vec3(0.16, 0.20, 0.30) * sunColour.w * clamp(0.8 - g.y * 2.5, 0.2, 1.8);
    vec3 c = mix(body, reflected, mirrors);

    // The sun's path: broken up by the finest ripples, or it turns milky.
    float s = max(2.0 * dot(n, toEye) * dot(n, sunDirection.xyz) - dot(toEye, sunDirection.xyz), 0.0);
    float s8 = s * s; s8 *= s8; s8 *= s8;
    float glow = s8 * s8 * s8; glow *= glow;
    float spark = smoothstep(0.30, 0.62, (glow * glow * glow * 0.75 + glow * 0.30) * clamp(0.25 + n3.x * 2.2 + n2.y * 0.8 + (1.0 - near) * 0.6, 0.0, 1.3));
    c += sunColour.rgb * (s8 * 0.09 + glow * 0.20) * glitter.x;
    c = mix(c, vec3(1.0, 0.95, 0.78), spark * min(glitter.x, 1.0) * 0.88);
#ifdef RAIN
    c += vec3(0.50, 0.60, 0.64) * rain.z * 0.42;
#endif
    c = mix(c, waterFoam.rgb, smoothstep(waveShape.y, waveShape.z, height + n2.x * 0.16 + n3.y * 0.10 + n1.y * 0.12) * (0.45 + 0.5 * smoothstep(-0.25, 0.30, n3.x + n2.y)));

    // Foam where the water touches land, and bands of it that come and go.
    float reach = map.g * 3.0 - 0.6 + (n1.x + n2.y) * 0.22;
    float foam = smoothstep(0.30, 0.05, reach) * 0.8
        + smoothstep(0.80, 0.98, crest(reach * 0.66845 + time * 0.143239)) * smoothstep(1.7, 0.3, reach) * 0.34 * step(0.0, reach);
    c = mix(c, waterFoam.rgb, clamp(foam, 0.0, 0.85));
    float alpha = max(max(smoothstep(-0.02, 0.9, depth) * 0.62 + 0.38, mirrors), foam);
    result = vec4(mix(c, air.rgb, air.a * 0.92), alpha * smoothstep(-0.20, -0.03, depth));
#endif
}
#endif
