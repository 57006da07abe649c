// What every shader of the 3D world may use: the eye, the light, the air and the water.
// World axes: x right, y up, z away.

// What goes from the corners to the pixels can be declared once, as `PASSED vec2 uv;`.
#ifdef VERTEX
#define PASSED out
#else
#define PASSED in
#endif

layout(std140) uniform View {
    mat4 worldToClip;
    vec4 eye;          // position, seconds
    vec4 pictureSize;  // width, height, 1 / width, 1 / height
};

layout(std140) uniform Scene {
    vec4 sunDirection; // towards the sun
    vec4 sunColour;    // w: strength of a flash of lightning
    vec4 skyLight;     // ambient light from above, from the sides, from below
    vec4 sideLight;
    vec4 groundLight;
    vec4 fogColour;    // away from the sun; w: how far the next pattern of light has come
    vec4 fogSunColour; // towards the sun
    vec4 fogShape;     // per metre: falling off evenly, faster with distance, in a straight line; w: clear metres before it begins
    vec4 mist;         // per metre, how fast it thins with height, how thick at most, clear metres
    vec4 wind;         // strength x, y, z, w of the scene
    vec4 waterDeep;    // looking down; w: density per metre
    vec4 waterMiddle;  // looking ahead; w: strength of the light net
    vec4 waterLit;     // looking up; w: level of the surface
    vec4 waterSun;     // towards the sun as it is seen from below the surface
    mat4 worldToShadow;
};

#ifdef VERTEX
in vec3 vertexPosition;
in vec3 vertexNormal;
in vec2 vertexUv;
in vec2 vertexExtra;
in vec4 vertexColour;
#ifdef INSTANCED
in mat4 instanceToWorld;
in vec4 instanceData;
#define meshToWorld instanceToWorld
#else
uniform mat4 toWorld;
#define meshToWorld toWorld
#endif
#endif

// What shaders that cover much of the picture read of the water, passed on from the corners by `passWater`: a software renderer takes ten
// times as long to read a uniform at every pixel.
#if defined(UNDER_WATER) && defined(WIDE)
flat PASSED vec4 passedEye, passedDeep, passedMiddle, passedLit, passedSun;
#ifdef VERTEX
void passWater() {
    passedEye = eye;
    passedDeep = waterDeep;
    passedMiddle = waterMiddle;
    passedLit = waterLit;
    passedSun = vec4(waterSun.xyz, fogColour.w);
}
#else
#define eye passedEye
#define waterDeep passedDeep
#define waterMiddle passedMiddle
#define waterLit passedLit
#define waterSun passedSun
#define nextPattern passedSun.w
#endif
#else
#define nextPattern fogColour.w
#ifdef VERTEX
void passWater() { }
#endif
#endif

float eased(float t) { t = clamp(t, 0.0, 1.0); return t * t * (3.0 - 2.0 * t); }

// `smoothstep` for constant edges, without its division.
float ramp(float from, float to, float x) { return eased((x - from) * (1.0 / (to - from))); }

vec3 ambientLight(vec3 normal) {
    return normal.y > 0.0 ? mix(sideLight.rgb, skyLight.rgb, normal.y) : mix(sideLight.rgb, groundLight.rgb, -normal.y);
}

// The colour that water fades to in a direction.
vec3 openWater(vec3 way) {
    vec3 c = mix(waterDeep.rgb, waterMiddle.rgb, smoothstep(-0.50, 0.12, way.y));
    c = mix(c, waterLit.rgb, smoothstep(0.02, 0.60, way.y));
    float s = max(dot(way, waterSun.xyz), 0.0);
    float s3 = s * s * s;
    return c + waterLit.rgb * vec3(0.95, 0.80, 0.58) * (s3 * 0.12 + s3 * s3 * s3 * s3 * 0.34);
}

// Colour of the air (or water) between the eye and a point, and how much of it there is.
vec4 airTo(vec3 point) {
    vec3 way = point - eye.xyz;
    float far = length(way);
    way /= far;
#ifdef UNDER_WATER
    return vec4(openWater(way), 1.0 - exp(-far * waterDeep.w));
#else
    float s = max(dot(way, sunDirection.xyz), 0.0);
    s *= s; s *= s; s *= s;
    vec3 thick = max(far - fogShape.w, 0.0) * fogShape.xyz;
    float fog = max(1.0 - exp(-thick.x - thick.y * thick.y), min(thick.z, 1.0));
    float low = (1.0 - exp(-max(far - mist.w, 0.0) * mist.x)) * exp(-max(point.y - 0.5, 0.0) * mist.y) * mist.z;
    return vec4(mix(fogColour.rgb, fogSunColour.rgb, s), clamp(1.0 - (1.0 - fog) * (1.0 - low), 0.0, 1.0));
#endif
}

#ifdef FRAGMENT
uniform sampler2D ripples; // slopes of small waves, tiling
#ifdef UNDER_WATER

uniform sampler2D lightPattern;
uniform sampler2D nextLightPattern;

// The bright net that waves draw on whatever lies below them, 0 to about 1.5.
float lightNet(vec3 point) {
    vec2 p = (point.xz - point.y * waterSun.xz) * 0.15;
    // Bent, so that nobody sees the pattern repeat.
    p += (texture(ripples, p * 0.045).xy - 0.5) * 0.9;
    return mix(texture(lightPattern, p).r, texture(nextLightPattern, p).r, nextPattern) * 1.5;
}

// Light on a surface below the water.
vec3 lightBelow(vec3 point, vec3 normal, float open) {
    float up = normal.y * 0.5 + 0.5;
    float down = max(dot(normal, waterSun.xyz), 0.0);
    float deep = exp(min(point.y - waterLit.w, 0.0) * 0.016);
    vec3 white = mix(waterLit.rgb, vec3(1.0, 0.96, 0.78), 0.45);
    float far = length(point - eye.xyz);
    vec3 light = mix(waterDeep.rgb * 0.75, white * 0.78, up * up) + white * down * 0.45 * open
        + white * lightNet(point) * down * 1.5 * exp(-far * 0.04) * waterMiddle.w;
    // Water takes the warm colours first.
    return light * deep * open * mix(vec3(1.0), waterMiddle.rgb * 2.0, clamp(far * 0.035, 0.0, 0.42));
}
#endif

#ifdef SHADOWS
uniform sampler2D shadowMap;

// 1 in the sun, 0 in the shadow of something near.
float sunReaches(vec3 point) {
    vec3 s = (worldToShadow * vec4(point, 1.0)).xyz * 0.5 + 0.5;
    if (s.x < 0.01 || s.y < 0.01 || s.x > 0.99 || s.y > 0.99)
        return 1.0;
    float z = s.z - 0.004;
    vec2 e = 1.0 / vec2(textureSize(shadowMap, 0));
    float r = step(z, texture(shadowMap, s.xy + e * vec2(-0.7, -0.9)).r) + step(z, texture(shadowMap, s.xy + e * vec2(0.9, -0.6)).r)
        + step(z, texture(shadowMap, s.xy + e * vec2(0.6, 0.9)).r) + step(z, texture(shadowMap, s.xy + e * vec2(-0.9, 0.7)).r)
        + step(z, texture(shadowMap, s.xy + e * vec2(1.9, 1.4)).r) + step(z, texture(shadowMap, s.xy + e * vec2(-1.6, -1.9)).r);
    return r / 6.0;
}
#else
float sunReaches(vec3 point) { return 1.0; }
#endif

// The limelight, for whoever the picture is about: a warm key light from beside the eye, whatever the hour and the weather.
vec3 limelight(vec3 normal, vec3 toEye, float open) {
    float key = max(dot(normal, normalize(toEye + vec3(-0.30, 0.45, 0.0))), 0.0);
    return vec3(1.06, 1.0, 0.90) * (0.30 + 0.78 * key) * mix(0.55, 1.0, open);
}

// A thing of some colour in the light of the scene, above or below the water. `open` darkens corners, `gloss` adds shine.
vec3 inTheLight(vec3 colour, vec3 point, vec3 normal, float open, float gloss) {
    vec3 toEye = normalize(eye.xyz - point);
    float rim = 1.0 - max(dot(normal, toEye), 0.0);
    rim *= rim * rim;
    float shine = max(dot(normal, normalize(toEye + sunDirection.xyz)), 0.0);
    shine *= shine; shine *= shine; shine *= shine;
    shine *= shine * shine * shine * shine;
#ifdef UNDER_WATER
    // A soft light from the eye keeps what the player looks at in colour.
    vec3 lamp = normalize(toEye + vec3(0.0, 0.5, 0.0));
    return colour * (lightBelow(point, normal, open) + (0.12 + 0.6 * max(dot(normal, lamp), 0.0)) * open)
        + waterLit.rgb * (shine * gloss + rim * 0.35 * smoothstep(-0.4, 0.5, normal.y));
#else
    float towards = dot(normal, sunDirection.xyz);
    float sun = sunReaches(point + normal * 0.015);
    return colour * (ambientLight(normal) * open + sunColour.rgb * smoothstep(-0.15, 0.75, towards) * sun)
        + sunColour.rgb * (rim * (0.25 + 0.75 * sun) * smoothstep(-0.3, 0.6, towards) * 0.55 + gloss * shine * sun) + skyLight.rgb * rim * 0.10;
#endif
}
#endif
