// One layer of a splash: the blobs that flowed together, lit as water.
#include "lake"

#ifdef VERTEX
uniform vec4 layer;      // 1 is the one before what leaps; seconds; radius
uniform vec4 planeRight; // from the middle of the picture to its edge, and up to its top
uniform vec4 planeUp;
out vec3 point;
out vec2 uv;
out vec4 air;

void main() {
    uv = vertexUv;
    point = (toWorld * vec4(planeRight.xyz * (uv.x * 2.0 - 1.0) + planeUp.xyz * (uv.y * 1.16 - 0.16), 1.0)).xyz;
    air = airTo(point);
    // Its foot is round: the water must not cut it off.
    vec4 place = worldToClip * vec4(point, 1.0);
    vec4 nearer = worldToClip * vec4(mix(point, eye.xyz, min(0.5, layer.z * 2.5 / max(length(eye.xyz - point), 0.1))), 1.0);
    place.z = nearer.z / nearer.w * place.w;
    gl_Position = place;
}
#endif

#ifdef FRAGMENT
uniform vec4 layer;
uniform vec4 planeRight;
uniform vec4 planeUp;
uniform sampler2D field;
in vec3 point;
in vec2 uv;
in vec4 air;
out vec4 result;

float thick(vec2 at) {
    vec2 both = texture(field, at).rg;
    return layer.x > 0.5 ? both.y : both.x;
}

void main() {
    const float EDGE = 0.42;
    float f = thick(uv);
    if (f < EDGE * 0.7)
        discard;
    vec2 step1 = 1.2 / vec2(textureSize(field, 0)), step2 = step1 * 3.0;
    // Thick water is flat and clear in the middle, and steep at its rim.
    vec2 near = vec2(thick(uv + vec2(step1.x, 0.0)) - thick(uv - vec2(step1.x, 0.0)), thick(uv + vec2(0.0, step1.y)) - thick(uv - vec2(0.0, step1.y)));
    vec2 wide = vec2(thick(uv + vec2(step2.x, 0.0)) - thick(uv - vec2(step2.x, 0.0)), thick(uv + vec2(0.0, step2.y)) - thick(uv - vec2(0.0, step2.y)));
    vec2 slope = (near * 2.4 + wide * 1.1) * 0.9 / ((0.35 + f) * (0.35 + f));
    vec2 rippled = texture(ripples, point.xy * 1.3 + vec2(point.z, -layer.y * 0.7)).xy - 0.5;
    slope += rippled * 0.35;
    vec3 right = normalize(planeRight.xyz), up = normalize(planeUp.xyz), toEye = normalize(eye.xyz - point);
    vec3 n = normalize(toEye * 0.62 - right * slope.x - up * slope.y);

    vec3 sun = sunDirection.xyz, mirrored = reflect(-toEye, n);
    float lit = dot(n, sun), rim = 1.0 - max(dot(n, toEye), 0.0);
    float spark = pow(max(dot(n, normalize(sun + toEye)), 0.0), 42.0);
    // Against the sun, water shines at its rims.
    float behind = pow(max(dot(-toEye, sun) * 0.5 + 0.5, 0.0), 3.0) * rim;
    // Clear water: a shade of the lake where one looks into it, pale where it is lit, and the sky at its rims.
    vec3 light = mix(skyLight.rgb, vec3(1.0), 0.60);
    vec3 dark = mix(vec3(0.13, 0.42, 0.46), waterMiddle.rgb, 0.30) * light, pale = vec3(0.72, 0.90, 0.89) * light;
    vec3 c = mix(dark, pale, clamp(0.42 + 0.50 * lit - 0.25 * rim + 0.18 * n.y, 0.0, 1.0));
    if (mirrored.y > 0.0)
        c = mix(c, skyIn(mirrored), rim * rim * 0.55);
    // White where it is torn and thick, near the water.
    float low = smoothstep(0.55, 0.0, (uv.y * 1.16 - 0.16) * length(planeUp.xyz) / (layer.z * 3.0));
    float foam = clamp(low * 0.75 * (0.60 + rippled.x * 2.6) + smoothstep(2.0, 6.0, f) * 0.30, 0.0, 0.80);
    c = mix(c, vec3(0.90, 0.96, 0.95) * light * (0.75 + 0.25 * clamp(0.5 + lit, 0.0, 1.0)), foam);
    c += sunColour.rgb * (behind * 0.60 + spark * 0.9);

    float edge = smoothstep(EDGE * 0.80, EDGE * 1.12, f);
    float alpha = edge * clamp(0.30 + rim * 0.85 + spark + foam * 0.55 + behind * 0.4, 0.0, 1.0);
    result = vec4(mix(c, air.rgb, air.a), alpha);
}
#endif
