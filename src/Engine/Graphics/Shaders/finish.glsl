#include "world"

PASSED vec2 uv;
PASSED vec2 aside;           // how far from the middle of the picture: its square is how much darker it gets
// Flat from the corners: a software renderer takes ten times as long to read a uniform at every pixel.
flat PASSED vec2 strengths;  // contrast, saturation
flat PASSED vec3 shadows;    // what is added to the dark parts
flat PASSED vec3 lights;     // and to the bright ones

#ifdef VERTEX
uniform vec4 grade;          // contrast, saturation, darkness of the corners
uniform vec3 shadowTint;
uniform vec3 lightTint;

void main() {
    uv = vertexUv;
    aside = (uv - 0.5) * sqrt(grade.z);
    strengths = grade.xy;
    shadows = shadowTint;
    lights = lightTint + 1.0 - grade.y;
    gl_Position = vec4(vertexPosition.xy, 0.0, 1.0);
}
#endif

#ifdef FRAGMENT
out vec4 result;
uniform sampler2D picture;
const vec3 weights = vec3(0.3, 0.59, 0.11);

// How far to look along an edge, in pixels, and how much to mix in of what is there. `g`: how the light changes up and to the left.
vec2 reachAlong(vec2 g) { return min(abs(g) * (0.30 / (min(abs(g.x), abs(g.y)) + 0.02)), 0.90); }
float edge(vec2 g) { return ramp(0.02, 0.10, max(abs(g.x), abs(g.y))) * 0.9; }

// The pixel, along an edge mixed with its neighbours on both sides.
vec3 smoothed() {
#ifdef QUADS
    // Where filtered look-ups are dear and `dFdx` is exact, each pixel of a square of four reads itself and its three neighbours outside
    // of the square, and has the other five from the pixels that it shares the square with.
    ivec2 at = ivec2(gl_FragCoord.xy), inwards = 1 - 2 * (at & 1), outside = clamp(at - inwards, ivec2(0), textureSize(picture, 0) - 1);
    vec2 to = vec2(inwards);
    vec3 c = texelFetch(picture, at, 0).rgb, x = texelFetch(picture, ivec2(outside.x, at.y), 0).rgb;
    vec3 y = texelFetch(picture, ivec2(at.x, outside.y), 0).rgb, corner = texelFetch(picture, outside, 0).rgb;
    vec3 acrossX = c + dFdx(c) * to.x, acrossY = c + dFdy(c) * to.y, acrossBoth = acrossY + dFdx(acrossY) * to.x;
    vec3 yAcross = y + dFdx(y) * to.x, xAcross = x + dFdy(x) * to.y;
    vec3 falling = acrossBoth - corner, rising = xAcross - yAcross;
    vec2 g = vec2(dot(falling + rising + 2.0 * (acrossY - y), weights), dot(rising - falling + 2.0 * (x - acrossX), weights)) * 0.25 * to.yx;
    vec2 reach = reachAlong(g);
    vec3 corners = g.x * g.y * to.x * to.y > 0.0 ? corner + acrossBoth : yAcross + xAcross;
    vec3 along = 0.5 * mix(mix(c + c, x + acrossX, reach.x), mix(y + acrossY, corners, reach.x), reach.y);
#else
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec3 c = texture(picture, uv).rgb;
    float a = dot(texture(picture, uv + pixel * vec2(-0.5, -0.5)).rgb, weights);
    float b = dot(texture(picture, uv + pixel * vec2(0.5, -0.5)).rgb, weights);
    float d = dot(texture(picture, uv + pixel * vec2(-0.5, 0.5)).rgb, weights);
    float e = dot(texture(picture, uv + pixel * vec2(0.5, 0.5)).rgb, weights);
    vec2 g = vec2((d + e) - (a + b), (a + d) - (b + e));
    vec2 reach = reachAlong(g) * sign(g) * pixel;
    vec3 along = 0.5 * (texture(picture, uv + reach).rgb + texture(picture, uv - reach).rgb);
#endif
    return mix(c, along, edge(g));
}

void main() {
    vec3 c = smoothed() * 1.07;
    c = min(c + 0.095 * c * c * (1.0 - c), 1.0);
    c += c * strengths.x * (c * (3.0 - 2.0 * c) - 1.0);
    float light = dot(c, weights), dark = 1.0 - light;
    c = c * strengths.y + lights * light + shadows * dark * dark;
    result = vec4(c * (1.0 - dot(aside, aside)), 1.0);
}
#endif
