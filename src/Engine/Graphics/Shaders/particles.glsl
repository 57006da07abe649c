// Small things that always face the viewer, drawn without pictures: extra.x says what they are.
#include "world"

#ifdef VERTEX
out vec3 point;
out vec2 uv;
out vec4 colour;
out vec4 air;
out float kind;
void main() {
    point = vertexPosition;
    uv = vertexUv;
    colour = vertexColour;
    air = airTo(point);
    kind = vertexExtra.x;
    gl_Position = worldToClip * vec4(point, 1.0);
}
#endif

#ifdef FRAGMENT
in vec3 point;
in vec2 uv;
in vec4 colour;
in vec4 air;
in float kind;
out vec4 result;
void main() {
    float r = length(uv);
    vec3 c = colour.rgb;
    float alpha;
    if (kind < 0.5) {
        // Soft light.
        alpha = max(1.0 - r, 0.0);
        alpha *= alpha;
    } else if (kind < 1.5) {
        // A bubble: clear, with a bright rim and a window of light.
        float rim = smoothstep(0.62, 0.90, r) * smoothstep(1.0, 0.92, r);
        float spark = smoothstep(0.26, 0.10, length(uv - vec2(-0.36, 0.40))), under = smoothstep(0.80, 0.40, length(uv - vec2(0.30, -0.34))) * smoothstep(0.50, 0.86, r);
        alpha = (0.10 + rim * 0.75 + spark + under * 0.35) * smoothstep(1.0, 0.94, r);
        c += spark * 0.5;
    } else if (kind < 2.5) {
        // A star with four points.
        vec2 a = abs(uv);
        alpha = max(1.0 - r, 0.0) * clamp(0.055 / (a.x * a.y + 0.02) - 0.12, 0.0, 1.6);
        c = mix(c, vec3(1.0), smoothstep(0.30, 0.0, r));
    } else if (kind < 3.5) {
        // A drop.
        float inside = max(1.0 - r * r, 0.0);
        vec3 n = vec3(uv, sqrt(inside));
        alpha = smoothstep(0.0, 0.25, inside) * 0.9;
        c *= 0.72 + 0.35 * n.y + smoothstep(0.90, 0.98, dot(n, normalize(vec3(-0.4, 0.6, 0.7))));
    } else {
        // A round face that is not amused.
        float eyes = smoothstep(0.15, 0.10, length(vec2(abs(uv.x) - 0.34, (uv.y - 0.20) * 0.75)));
        float mouth = smoothstep(0.10, 0.05, abs(length(uv - vec2(0.0, -0.74)) - 0.42)) * smoothstep(-0.52, -0.44, uv.y) * step(abs(uv.x), 0.36);
        alpha = smoothstep(1.0, 0.93, r);
        c = mix(c * (0.86 + 0.20 * uv.y) + smoothstep(0.30, 0.05, length(uv - vec2(-0.4, 0.62))) * 0.25, vec3(0.07, 0.16, 0.24), max(max(eyes, mouth), smoothstep(0.80, 0.90, r)));
    }
    // Things that shine are seen further than others.
    result = vec4(mix(c, air.rgb, air.a * (kind < 0.5 || kind > 3.5 || (kind > 1.5 && kind < 2.5) ? 0.35 : 1.0)), clamp(alpha * colour.a, 0.0, 1.0));
}
#endif
