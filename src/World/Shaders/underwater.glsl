// What the eye under water may see differently: soft, sharp at one distance, bent, with dark and coloured corners.
#include "effect"

#ifdef FRAGMENT
uniform sampler2D distances;
uniform vec4 soft;    // blur in pixels, whether only one distance is sharp, that distance, metres around it
uniform vec4 bend;    // twirl and vortex in radians, darkness of the corners, pixels that colours part
uniform vec4 planes;  // near, far

vec2 turned(vec2 at, vec2 middle, float angle, float reach) {
    float wide = pictureSize.x * pictureSize.w;
    vec2 d = (at - middle) * vec2(wide, 1.0);
    float a = angle * smoothstep(reach, 0.0, length(d));
    d = mat2(cos(a), sin(a), -sin(a), cos(a)) * d;
    return middle + d / vec2(wide, 1.0);
}

void main() {
    float time = eye.w;
    vec2 at = uv;
    if (bend.x != 0.0)
        at = turned(at, vec2(0.5), bend.x * sin(time * 0.7), 0.9);
    if (bend.y != 0.0) {
        at = turned(at, vec2(0.32 + 0.1 * sin(time * 0.31), 0.55), bend.y * sin(time * 0.9), 0.5);
        at = turned(at, vec2(0.70, 0.45 + 0.1 * cos(time * 0.27)), -bend.y * sin(time * 0.8 + 1.0), 0.5);
    }
    float size = soft.x;
    if (soft.y > 0.0) {
        float z = texture(distances, at).r * 2.0 - 1.0;
        float far = 2.0 * planes.x * planes.y / (planes.y + planes.x - z * (planes.y - planes.x));
        size = max(size, 3.5 * smoothstep(soft.w * 0.5, soft.w * 2.5, abs(far - soft.z)));
    }
    vec2 pixel = vec2(pictureSize.y * pictureSize.z, 1.0) / 720.0;
    vec3 c = texture(picture, at).rgb;
    if (size > 0.0) {
        vec2 e = pixel * size;
        c = c * 0.2 + 0.2 * (texture(picture, at + e * vec2(0.9, 0.4)).rgb + texture(picture, at + e * vec2(-0.4, 0.9)).rgb
            + texture(picture, at + e * vec2(-0.9, -0.4)).rgb + texture(picture, at + e * vec2(0.4, -0.9)).rgb);
    }
    vec2 q = uv - 0.5;
    float corner = dot(q, q);
    if (bend.w > 0.0) {
        vec2 apart = q * corner * 4.0 * pixel * bend.w;
        c.r = texture(picture, at + apart).r;
        c.b = texture(picture, at - apart).b;
    }
    result = vec4(c * (1.0 - bend.z * corner * 1.1), 1.0);
}
#endif
