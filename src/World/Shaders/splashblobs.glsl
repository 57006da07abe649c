// The water of a splash as soft blobs, seen by the eye: red is what stands behind the middle, green what stands before it.
// Every blob knows how it was thrown; where it is now follows from the time alone.
#include "world"

const float GRAVITY = 7.5;

#ifdef VERTEX
uniform vec4 thrown;  // seconds since, speed, radius, a random number
uniform vec4 right;   // the picture's axes; w: 1 / half its width, 1 / its height
uniform vec4 up;
out vec3 across;      // in the blob, -1 to 1; height over the water in the blob's size
out vec2 layers;

float own(float key) { return fract(sin(key * 91.7 + thrown.w * 37.3) * 4375.5); }

void main() {
    float time = thrown.x, share = vertexNormal.x, key = vertexNormal.y, phase = vertexNormal.z;
    bool isDrop = vertexExtra.y > 0.5;
    // No two splashes throw the same ropes high.
    vec3 velocity = vertexPosition * thrown.y * (0.72 + 0.50 * own(key)) / 1.05;
    vec3 out0 = normalize(vec3(vertexPosition.x, 0.0, vertexPosition.z) + vec3(1e-5, 0.0, 0.0));
    float age, size;
    vec3 at;
    if (isDrop) {
        age = max(0.0, time - phase * 0.16);
        at = out0 * thrown.z * 0.6;
        size = thrown.z * 0.085 * vertexExtra.x * step(0.001, age);
    } else {
        // A rope is fed for a while: its foot is younger than its tip, which falls over first.
        float young = max(0.0, time - 0.34 - 0.22 * phase);
        age = mix(young, time, share);
        at = out0 * thrown.z * (0.50 + 0.55 * sqrt(time));
        // Thick at the foot, a bulb at the end; it necks, and falls apart into drops.
        float necks = smoothstep(0.30, 0.95, time);
        size = thrown.z * 0.19 * vertexExtra.x * (pow(1.0 - share, 1.6) * 0.95 + 0.24 + 0.17 * smoothstep(0.85, 1.0, share));
        size *= (1.0 + (0.12 + 0.50 * necks) * sin(share * (13.0 + 9.0 * key) + phase * 6.3)) / (1.0 + 1.7 * time + 3.5 * max(time - 0.55, 0.0));
        size *= smoothstep(0.0, 0.06, time) * smoothstep(1.20, 0.70, time);
    }
    at += velocity * age - vec3(0.0, 0.5 * GRAVITY * age * age, 0.0);
    at = (toWorld * vec4(at, 1.0)).xyz;
    vec3 way = (toWorld * vec4(velocity - vec3(0.0, GRAVITY * age, 0.0), 0.0)).xyz;

    vec3 towards = cross(right.xyz, up.xyz);
    towards *= sign(dot(towards, vec3(0.0, 1.0, 0.0)) + 1e-6);
    vec2 place = vec2(dot(at, right.xyz), dot(at, up.xyz));
    // Fast water is drawn out along its way.
    vec2 seen = vec2(dot(way, right.xyz), dot(way, up.xyz));
    float fast = length(seen);
    vec2 axis = fast > 1e-4 ? seen / fast : vec2(0.0, 1.0);
    float reach = size * 1.9, stretch = 1.0 + min(fast * 0.10, isDrop ? 0.8 : 0.5);
    vec2 corner = vec2(axis.y, -axis.x) * vertexUv.x * reach + axis * vertexUv.y * reach * stretch;
    place += corner;
    across = vec3(vertexUv, (at.y + corner.y) / max(size, 1e-4));
    bool isBefore = dot(at, normalize(vec3(towards.x, 0.0, towards.z) + vec3(0.0, 0.0, 1e-6))) > 0.0;
    layers = isBefore ? vec2(0.0, 1.0) : vec2(1.0, 0.0);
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
