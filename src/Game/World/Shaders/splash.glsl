// Water thrown up by something that breaks the surface: jets, the sheet between them, drops and foam. Every corner knows
// how its water was thrown; where it is now follows from the time alone.
#include "lake"

const float DROP = 1.5, FOAM = 2.5;
const float GRAVITY = 7.5;

#ifdef VERTEX
uniform vec4 thrown;  // seconds since, speed, radius, size of the drops
out vec3 point;
out vec2 across;      // in the picture of the piece, -1 to 1
out vec2 state;       // kind, what is left of it
out vec3 sideways;
out vec3 along;
out vec4 air;

void main() {
    float kind = vertexExtra.y, time = thrown.x;
    vec3 velocity = vertexPosition * thrown.y;
    vec3 out0 = normalize(vec3(vertexPosition.x, 0.0, vertexPosition.z) + vec3(1e-5, 0.0, 0.0));
    float share = vertexNormal.x, phase = vertexNormal.z;
    vec3 at, way;
    float width;
    if (kind < DROP) {
        // A jet is fed for a while: its foot is younger than its tip, which falls over first.
        float young = max(0.0, time - 0.42);
        float age = mix(young, time, share);
        at = out0 * thrown.z * (0.55 + 0.45 * sqrt(time)) + velocity * age - vec3(0.0, 0.5 * GRAVITY * age * age, 0.0);
        way = velocity - vec3(0.0, GRAVITY * age, 0.0);
        // It thins as it grows, ends in a bulb and necks before it falls apart.
        float necks = smoothstep(0.20, 0.70, time);
        width = thrown.z * 0.36 * vertexExtra.x * (pow(1.0 - share, 1.4) + 0.16 + 0.14 * smoothstep(0.84, 0.96, share) - 0.26 * smoothstep(0.975, 1.0, share));
        width *= (1.0 + (0.12 + 0.5 * necks) * sin(share * 17.0 + phase)) / (1.0 + 2.2 * time + 14.0 * max(time - 0.45, 0.0));
        state = vec2(kind, 1.0 - smoothstep(0.50, 0.78, time));
    } else if (kind < FOAM) {
        float age = max(0.0, time - phase * 0.10);
        at = out0 * thrown.z * 0.6 + velocity * age - vec3(0.0, 0.5 * GRAVITY * age * age, 0.0);
        way = (velocity - vec3(0.0, GRAVITY * age, 0.0)) * 0.018;
        width = thrown.w * vertexExtra.x * step(0.001, age);
        state = vec2(kind, 1.0 - smoothstep(1.0, 1.5, time));
    } else {
        // Flat on the water.
        float wide = thrown.z * (0.7 + 2.6 * (1.0 - exp(-time * 1.7)));
        at = vec3(vertexUv.x * wide, 0.03, vertexUv.y * wide);
        point = (toWorld * vec4(at, 1.0)).xyz;
        point.y += waveAt(point.xz).x;
        across = vertexUv;
        state = vec2(kind, 1.0 - smoothstep(0.3, 1.8, time));
        sideways = vec3(1.0, 0.0, 0.0);
        along = vec3(0.0, 0.0, 1.0);
        air = airTo(point);
        gl_Position = worldToClip * vec4(point, 1.0);
        return;
    }
    point = (toWorld * vec4(at, 1.0)).xyz;
    vec3 toEye = normalize(eye.xyz - point);
    if (kind < DROP) {
        along = normalize(way);
        sideways = normalize(cross(along, toEye));
        point += sideways * vertexNormal.y * width;
        across = vec2(vertexNormal.y, share);
    } else {
        // Drops are drawn out a little along their way.
        vec3 right = normalize(cross(vec3(0.0, 1.0, 0.0), toEye)), up = cross(toEye, right);
        vec2 seen = vec2(dot(way, right), dot(way, up));
        float fast = length(seen);
        vec2 axis = fast > 1e-5 ? seen / fast : vec2(0.0, 1.0);
        along = right * axis.x + up * axis.y;
        sideways = right * axis.y - up * axis.x;
        point += sideways * vertexUv.x * width + along * vertexUv.y * (width + min(fast, width * 1.2));
        across = vertexUv;
    }
    air = airTo(point);
    gl_Position = worldToClip * vec4(point, 1.0);
    // What has fallen back is gone.
    if (at.y < -0.08)
        gl_Position = vec4(2.0, 2.0, 2.0, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 point;
in vec2 across;
in vec2 state;
in vec3 sideways;
in vec3 along;
in vec4 air;
out vec4 result;

void main() {
    vec3 toEye = normalize(eye.xyz - point), sun = sunDirection.xyz, n;
    vec3 white = mix(skyLight.rgb, vec3(1.0), 0.85);
    float alpha = state.y;
    if (state.x > FOAM) {
        float r = length(across);
        vec2 p = point.xz * 0.9;
        float torn = texture(ripples, vec2(p.x + p.y, p.y - p.x) * 0.8).x + texture(ripples, p.yx * 1.7 + 0.4).y - 1.0;
        float ring = smoothstep(0.35, 0.86, r) * smoothstep(1.0, 0.90, r) * 0.8 + smoothstep(0.65, 0.1, r) * 0.75;
        alpha *= smoothstep(0.18, 0.85, ring * 0.75 + torn * 0.9) * smoothstep(1.0, 0.8, r);
        result = vec4(mix(white, air.rgb, air.a), alpha * 0.8);
        return;
    }
    // Round, whatever it is.
    vec2 q = state.x < DROP ? vec2(across.x, 0.0) : across;
    float inside = 1.0 - dot(q, q);
    if (inside < 0.0)
        discard;
    n = normalize(sideways * q.x + along * q.y + toEye * sqrt(inside));
    float rim = 1.0 - sqrt(inside);
    vec3 mirrored = reflect(-toEye, n);
    float lit = dot(n, sun) * 0.5 + 0.5;
    // Clear in the middle, where one sees the lake through it, and white where it bends the light.
    vec3 c = mix(mix(waterMiddle.rgb, skyLight.rgb, 0.62), white, min(0.35 + smoothstep(0.25, 0.85, lit) * 0.5 + rim * 0.35, 1.0));
    c += white * smoothstep(0.55, 0.80, mirrored.y) * smoothstep(1.0, 0.86, mirrored.y) * 0.35;
    // The sun shines through it from behind, and glitters on it.
    c += sunColour.rgb * (pow(max(dot(-toEye, sun), 0.0), 3.0) * rim * 0.5 + pow(max(dot(mirrored, sun), 0.0), 32.0) * 0.9);
    alpha *= smoothstep(0.0, 0.25, inside) * (0.8 + 0.2 * rim);
    result = vec4(mix(c, air.rgb, air.a), alpha);
}
#endif
