// The water of a splash as soft blobs, seen by the eye: red is what stands behind the middle, green what stands before it.
// Every blob knows its rope; how that was thrown follows from the splash's own number, and where it is now from the time alone.
#include "world"

const float GRAVITY = 7.5;

#ifdef VERTEX
uniform vec4 thrown;  // seconds since, speed, radius, the splash's random number
uniform vec4 sides;   // level ways: to where most of the water goes, and to the eye
uniform vec4 right;   // the picture's axes; w: 1 / half its width, 1 / its height
uniform vec4 up;
out vec3 across;      // in the blob, -1 to 1; height over the water in the blob's size
out vec2 layers;

float own(float key) { return fract(sin(key * 91.7 + thrown.w * 37.3) * 4375.5); }

void main() {
    float time = thrown.x, key = vertexPosition.y, share = vertexNormal.x, phase = vertexNormal.y;
    bool isFinger = vertexExtra.y == 1.0, isDrop = vertexExtra.y > 1.5, isBead = vertexExtra.y > 2.5;
    float turn = (vertexPosition.x + thrown.w) * 6.2832;
    vec2 outwards = vec2(sin(turn), cos(turn));
    float along = dot(outwards, sides.xy), before = dot(outwards, sides.zw);

    // Ropes stand in a few bundles, each time others. Before what leaps they stay low.
    float bundle = 0.5 + 0.5 * sin(turn * (2.0 + floor(thrown.w * 2.99)) + thrown.w * 61.0);
    float tall = (0.30 + 0.78 * own(key)) * mix(0.50, 1.0, bundle) * clamp(0.95 + 0.45 * along, 0.4, 1.25);
    tall *= 1.0 - 0.55 * smoothstep(-0.10, 0.50, before);
    vec2 aside = outwards * (0.14 + 0.30 * own(key + 0.31)) * (1.35 - 0.6 * tall) + sides.xy * 0.22 * tall;
    float thick = 0.50 + 0.50 * tall;
    if (isFinger) {
        tall = 0.22 + 0.18 * own(key) + 0.06 * along;
        aside = outwards * (0.24 + 0.14 * own(key + 0.31));
        thick = 0.80;
    } else if (isBead) {
        // These come off what leaps, and fly round it in an arc.
        vec2 level = dot(sides.xy, sides.xy) > 0.01 ? normalize(sides.xy) : vec2(sides.w, -sides.z);
        float lean = (own(key) * 2.0 - 1.0) * 0.75;
        tall = (0.72 + 0.42 * own(key + 0.31)) * sqrt(1.0 - lean * lean);
        aside = level * lean * 0.75 + outwards * 0.08;
    } else if (isDrop) {
        float faster = 0.92 + 0.38 * share;
        tall *= faster;
        aside = aside * faster + (vec2(own(vertexPosition.z), own(vertexPosition.z + 0.5)) - 0.5) * 0.16;
    }
    vec3 velocity = vec3(aside.x, tall, aside.y) * thrown.y;

    float age, size;
    vec3 at = vec3(outwards.x, 0.0, outwards.y) * thrown.z;
    if (isDrop) {
        age = max(0.0, time - vertexNormal.z * (isBead ? 0.30 : 0.16));
        at *= 0.6;
        size = thrown.z * 0.085 * vertexExtra.x * step(0.001, age);
    } else {
        // A rope is fed for a while: its foot is younger than its tip, which falls over first.
        float young = max(0.0, time - 0.34 - 0.22 * phase);
        age = mix(young, time, share);
        at *= 0.50 + 0.55 * sqrt(time);
        // Thick at the foot, a bulb at the end; it necks, and falls apart into drops.
        float necks = smoothstep(0.30, 0.95, time);
        size = thrown.z * 0.19 * thick * (pow(1.0 - share, 1.6) * 0.95 + 0.24 + 0.17 * smoothstep(0.85, 1.0, share));
        size *= (1.0 + (0.12 + 0.50 * necks) * sin(share * (13.0 + 9.0 * key) + phase * 6.3)) / (1.0 + 1.7 * time + 3.5 * max(time - 0.55, 0.0));
        // Once it is fed no more, its foot leaves the water and thins out too.
        size *= mix(1.0, smoothstep(-0.05, 0.50, share), smoothstep(0.0, 0.12, young));
        size *= smoothstep(0.0, 0.06, time) * smoothstep(1.20, 0.70, time);
    }
    at += velocity * age - vec3(0.0, 0.5 * GRAVITY * age * age, 0.0);
    vec3 way = velocity - vec3(0.0, GRAVITY * age, 0.0);

    vec2 place = vec2(dot(at, right.xyz), dot(at, up.xyz));
    // Fast water is drawn out along its way.
    vec2 seen = vec2(dot(way, right.xyz), dot(way, up.xyz));
    float fast = length(seen);
    vec2 axis = fast > 1e-4 ? seen / fast : vec2(0.0, 1.0);
    float reach = size * 1.9, stretch = 1.0 + min(fast * 0.10, isDrop ? 0.8 : 0.5);
    vec2 corner = vec2(axis.y, -axis.x) * vertexUv.x * reach + axis * vertexUv.y * reach * stretch;
    place += corner;
    across = vec3(vertexUv, (at.y + corner.y) / max(size, 1e-4));
    layers = before > (isDrop ? 0.0 : 0.3) ? vec2(0.0, 1.0) : vec2(1.0, 0.0);
    gl_Position = vec4(place.x * right.w, (place.y * up.w + 0.16) / 1.16 * 2.0 - 1.0, 0.0, 1.0);
    if (size < 1e-4 || at.y < -2.0 * size)
        gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 across;
in vec2 layers;
out vec4 result;

void main() {
    float inside = max(0.0, 1.0 - dot(across.xy, across.xy));
    float soft = inside * inside * smoothstep(-0.5, 0.4, across.z);
    result = vec4(layers * soft, soft, 1.0);
}
#endif
