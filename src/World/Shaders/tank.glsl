// The live well: with WATER the lit water that fills the picture, else what stands in it. extra.x sways, colour.a darkens folds.
#include "world"

// The water at a point of the picture, 0 to 1 from its bottom left.
vec3 tankWater(vec2 at) {
    vec3 c = mix(waterDeep.rgb, waterMiddle.rgb, smoothstep(0.22, 0.74, at.y));
    vec2 toLamp = (at - vec2(0.68, 1.1)) * vec2(1.0, 1.35);
    float lamp = smoothstep(0.85, 0.0, length(toLamp));
    return mix(c, waterLit.rgb * vec3(1.12, 1.03, 0.95), lamp * lamp * 0.95);
}

#ifdef WATER
#ifdef VERTEX
out vec2 uv;
void main() {
    uv = vertexUv;
    gl_Position = vec4(vertexPosition.xy, 0.99999, 1.0);
}
#else
in vec2 uv;
out vec4 result;
void main() {
    float time = eye.w;
    float fan = (uv.x - 0.72) / (1.75 - uv.y);
    float rays = sin(fan * 31.0 + time * 0.45) * sin(fan * 13.0 - time * 0.31) + 0.4 * sin(fan * 67.0 + time * 0.8);
    vec3 c = tankWater(uv) + waterLit.rgb * max(rays + 0.2, 0.0) * 0.11 * smoothstep(0.4, 1.0, uv.y);
    // The surface, seen from below.
    float under = 1.0 - uv.y;
    if (under < 0.06) {
        float wave = sin(1.2 / (0.085 - under) + 2.0 * sin(uv.x * 19.0 + time * 1.1) + sin(uv.x * 47.0 - time * 1.7));
        c += waterLit.rgb * smoothstep(0.2, 1.0, wave) * 0.22 * smoothstep(0.06, 0.0, under);
    }
    result = vec4(c, 1.0);
}
#endif

#else
#ifdef VERTEX
uniform vec4 clouding; // x: 1 hides everything
out vec3 lit;
out vec3 sunny;
out vec2 ground;
void main() {
    vec3 p = vertexPosition, n = normalize(vertexNormal);
    float moment = eye.w * 1.1 + p.x * 2.3 + p.y * 3.0;
    p.xz += vertexExtra.x * 0.4 * vec2(sin(moment) + 0.3 * sin(moment * 2.3), 0.6 * cos(moment * 0.8));
    gl_Position = worldToClip * vec4(p, 1.0);
    float hidden = max(smoothstep(1.9, 5.0, p.z), clouding.x);
    float top = max(dot(n, sunDirection.xyz), 0.0);
    vec3 colour = vertexColour.rgb * mix(vec3(1.0), waterLit.rgb, 0.4) * mix(0.5, 1.0, vertexColour.a);
    lit = mix(colour * (0.52 + 0.5 * top + 0.3 * vertexExtra.y), tankWater(gl_Position.xy / gl_Position.w * 0.5 + 0.5), hidden);
    sunny = (colour + 0.15) * top * (1.0 - hidden);
    ground = (p.xz + p.y * 0.5) * 9.0;
}
#else
in vec3 lit;
in vec3 sunny;
in vec2 ground;
out vec4 result;
void main() {
    // Caustics: bright where three drifting waves cancel out.
    float time = eye.w;
    float waves = sin(ground.x + time * 0.9 + sin(ground.y * 1.3 + time)) + sin(ground.y * 1.1 - time * 0.7 + sin(ground.x * 0.8))
        + 0.6 * sin((ground.x + ground.y) * 1.4 + time * 1.2);
    float net = max(1.0 - abs(waves) * 1.5, 0.0);
    result = vec4(lit + sunny * net * net * 0.38, 1.0);
}
#endif
#endif
