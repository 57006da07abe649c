// The rings that spread where something broke the surface: bright crests with dark troughs behind them.
#include "lake"

#ifdef VERTEX
out vec2 at;
out vec4 air;
void main() {
    vec3 point = (toWorld * vec4(vertexPosition, 1.0)).xyz;
    at = vertexPosition.xz * 2.0;
    gl_Position = lyingOnWater(point);
    air = airTo(point);
}
#endif

#ifdef FRAGMENT
uniform float age;  // 0 to 1
in vec2 at;
in vec4 air;
out vec4 result;
void main() {
    float front = 0.1 + 0.9 * (1.0 - (1.0 - age) * (1.0 - age));
    float behind = front - length(at);
    float wave = sin(behind * 26.0);
    float strength = step(0.0, behind) * smoothstep(0.62, 0.0, behind) * (1.0 - age) * smoothstep(0.0, 0.04, age);
    vec3 c = wave > 0.0 ? mix(skyLight.rgb, vec3(1.0), 0.8) : waterDepths.rgb * 0.6;
    result = vec4(mix(c, air.rgb, air.a * 0.7), strength * wave * wave * (wave > 0.0 ? 0.95 : 0.6));
}
#endif
